import type { DaySheetProps } from "@/training/programs/ProgramDetailSheet";
import { Sheet } from "@/ui/sheet/Sheet";
import { useOpened } from "@/ui/use-opened";
import { RoutineEditor } from "./RoutineEditor";

export interface RoutineEditorSheetProps extends DaySheetProps {
  canEdit?: boolean;
}

/** A workout that a coach fits to a client. Each change is saved at once. */
export function RoutineEditorSheet({ open, routineId, ...props }: RoutineEditorSheetProps) {
  const { shown, opening } = useOpened(open && routineId);
  return (
    <Sheet open={open && routineId !== null} onClose={props.onClose} tall scrollable={false}>
      {shown ? <RoutineEditor key={`${opening} ${shown}`} {...props} routineId={shown} /> : null}
    </Sheet>
  );
}
