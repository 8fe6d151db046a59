import type { WorkoutsOf } from "@/hooks/training/program-day-statuses";
import { Sheet } from "@/ui/sheet/Sheet";
import { useOpened } from "@/ui/use-opened";
import { RoutineEditor } from "./RoutineEditor";

export interface RoutineEditorSheetProps {
  open: boolean;
  routineId: string | null;
  /** Of the program that the routine is a day of. */
  programTitle?: string | null;
  canEdit?: boolean;
  /** Whose last workouts are shown: for null nobody's. Without it one's own are. */
  clientId?: WorkoutsOf;
  onClose: () => void;
  /** Called when the user has decided, before the routine is gone. */
  onDeleted: () => void;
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
