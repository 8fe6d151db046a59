import type { ComponentType } from "react";
import type { Program, Routine } from "@/domain/training/records";
import type { useReadings } from "@/hooks/readings";
import type { WorkoutsOf } from "@/hooks/training/program-day-statuses";
import { Sheet } from "@/ui/sheet/Sheet";
import { useOpened } from "@/ui/use-opened";
import { useOpening } from "@/ui/use-opening";
import { ProgramDetail } from "./ProgramDetail";

export interface DaySheetProps {
  open: boolean;
  routineId: string | null;
  programTitle?: string | null;
  /** Whose last workouts are shown: for null nobody's. Without it one's own are. */
  clientId?: WorkoutsOf;
  onClose: () => void;
  /** Called when the user has decided, before the routine is gone. */
  onDeleted: () => void;
}

export interface ProgramDetailSheetProps {
  open: boolean;
  /** Null until the list has said which one to show. */
  programId: string | null;
  /** The reading of that list: when it fails, the sheet says so. */
  programList?: ReturnType<typeof useReadings>;
  /** Whose workouts say which day is up next: for null nobody's. Without it one's own do. */
  clientId?: WorkoutsOf;
  /** Edits one day down to its single sets: for coaches. */
  DaySheet?: ComponentType<DaySheetProps>;
  onClose: () => void;
  /** Offers to train a day: it gets the routine with its exercises. */
  onStartRoutine?: (routine: Routine) => void;
  /** Called when the user has decided, before the program is gone. */
  onDeleted?: () => void;
  switchablePrograms?: readonly Program[];
  onSwitchProgram?: (programId: string) => void;
  onCreateProgram?: () => void;
}

/** A training plan with its days, to be looked at, trained from and, where the server allows it, changed. */
export function ProgramDetailSheet({ open, ...props }: ProgramDetailSheetProps) {
  const { opening } = useOpened(open);
  const { opened: selectedDayId, open: selectDay, close: leaveDay } = useOpening<string>();
  const changeDay = (dayId: string | null) => {
    // A day that was selected since stays so.
    if (leaveDay() && dayId) selectDay(dayId);
  };
  return (
    <Sheet screen open={open} onClose={props.onClose}>
      <ProgramDetail
        key={`${opening} ${props.programId}`}
        {...props}
        programId={props.programId ?? ""}
        open={open}
        selectedDayId={selectedDayId}
        onSelectDay={selectDay}
        onDayChanged={changeDay}
      />
    </Sheet>
  );
}
