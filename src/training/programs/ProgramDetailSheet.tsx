import { stableIdOf } from "@/data/device/programs/stable-ids";
import { Sheet } from "@/ui/sheet/Sheet";
import { useDisclosure } from "@/ui/use-disclosure";
import { useRetainedValue } from "@/ui/use-retained-value";
import { ProgramDetail, type ProgramDetailProps } from "./ProgramDetail";

interface ProgramDetailSheetProps
  extends Omit<ProgramDetailProps, "programId" | "selectedDayId" | "onSelectDay" | "onDayChanged"> {
  /** Null until the list of programs is loaded. */
  programId: string | null;
}

/** A training plan with its days, to view and to start workouts from. It can be edited if the server allows that. */
export function ProgramDetailSheet({ open, ...props }: ProgramDetailSheetProps) {
  const { opening } = useRetainedValue(open);
  // While the sheet closes, `programId` may be cleared already: it keeps showing the last one.
  const { shown: last } = useRetainedValue(open && props.programId);
  const programId = (open ? props.programId : last) ?? "";
  const { opened: selectedDayId, open: selectDay, close: leaveDay } = useDisclosure<string>();
  const changeDay = (dayId: string | null) => {
    // Not if another day has been selected since.
    if (leaveDay() && dayId) selectDay(dayId);
  };
  return (
    <Sheet screen open={open} onClose={props.onClose}>
      <ProgramDetail
        key={`${opening} ${stableIdOf(programId)}`}
        {...props}
        programId={programId}
        open={open}
        selectedDayId={selectedDayId}
        onSelectDay={selectDay}
        onDayChanged={changeDay}
      />
    </Sheet>
  );
}
