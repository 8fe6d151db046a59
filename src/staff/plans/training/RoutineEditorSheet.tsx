import { useState } from "react";
import { DelayedSavesContext } from "@/hooks/delayed-save";
import type { DaySheetProps } from "@/training/programs/ProgramDialogs";
import { Sheet } from "@/ui/sheet/Sheet";
import { useRetainedValue } from "@/ui/use-retained-value";
import { RoutineEditor, type RoutineEditorProps } from "./RoutineEditor";

type RoutineEditorSheetProps = DaySheetProps & Pick<RoutineEditorProps, "canEdit">;

/** The sheet in which a coach edits a workout. Changes are saved automatically. */
export function RoutineEditorSheet({ open, routineId, ...props }: RoutineEditorSheetProps) {
  const { shown, opening } = useRetainedValue(open && routineId);
  const [typed] = useState(() => new Map<unknown, () => Promise<boolean>>());
  return (
    <Sheet open={open && routineId !== null} onClose={props.onClose} tall scrollable={false}>
      {shown ? (
        <DelayedSavesContext key={`${opening} ${shown}`} value={typed}>
          <RoutineEditor {...props} open={open} routineId={shown} />
        </DelayedSavesContext>
      ) : null}
    </Sheet>
  );
}
