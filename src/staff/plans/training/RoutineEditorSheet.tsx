import { useState } from "react";
import { TypedBelow } from "@/hooks/delayed-save";
import type { DaySheetProps } from "@/training/programs/ProgramDialogs";
import { Sheet } from "@/ui/sheet/Sheet";
import { useOpened } from "@/ui/use-opened";
import { RoutineEditor, type RoutineEditorProps } from "./RoutineEditor";

type RoutineEditorSheetProps = DaySheetProps & Pick<RoutineEditorProps, "canEdit">;

/** A workout that a coach fits to a client. Each change is saved at once. */
export function RoutineEditorSheet({ open, routineId, ...props }: RoutineEditorSheetProps) {
  const { shown, opening } = useOpened(open && routineId);
  const [typed] = useState(() => new Map<unknown, () => Promise<boolean>>());
  return (
    <Sheet open={open && routineId !== null} onClose={props.onClose} tall scrollable={false}>
      {shown ? (
        <TypedBelow key={`${opening} ${shown}`} value={typed}>
          <RoutineEditor {...props} open={open} routineId={shown} />
        </TypedBelow>
      ) : null}
    </Sheet>
  );
}
