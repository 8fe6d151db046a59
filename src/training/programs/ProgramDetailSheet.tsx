import { firstIdOf } from "@/data/device/programs/first-ids";
import { Sheet } from "@/ui/sheet/Sheet";
import { useOpened } from "@/ui/use-opened";
import { useOpening } from "@/ui/use-opening";
import { ProgramDetail, type ProgramDetailProps } from "./ProgramDetail";

interface ProgramDetailSheetProps
  extends Omit<ProgramDetailProps, "programId" | "selectedDayId" | "onSelectDay" | "onDayChanged"> {
  /** Null until the list has said which one to show. */
  programId: string | null;
}

/** A training plan with its days, to be looked at, trained from and, where the server allows it, changed. */
export function ProgramDetailSheet({ open, ...props }: ProgramDetailSheetProps) {
  const { opening } = useOpened(open);
  // Whoever closes it may forget at once which one it was: on its way out it still shows that.
  const { shown: last } = useOpened(open && props.programId);
  const programId = (open ? props.programId : last) ?? "";
  const { opened: selectedDayId, open: selectDay, close: leaveDay } = useOpening<string>();
  const changeDay = (dayId: string | null) => {
    // A day that was selected since stays so.
    if (leaveDay() && dayId) selectDay(dayId);
  };
  return (
    <Sheet screen open={open} onClose={props.onClose}>
      <ProgramDetail
        key={`${opening} ${firstIdOf(programId)}`}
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
