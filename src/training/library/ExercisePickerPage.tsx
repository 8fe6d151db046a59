import type { Exercise } from "@/domain/training/records";
import { Sheet } from "@/ui/sheet/Sheet";
import { ExercisePicker } from "./picker/ExercisePicker";

export interface ExercisePickerPageProps {
  open: boolean;
  title?: string | null;
  /** One exercise, to take another's place. */
  isSingle?: boolean;
  /** The opener is saving: nothing closes the page or saves again. */
  busy?: boolean;
  /** What the way on says for so many exercises. */
  saveLabel?: ((count: number) => string) | null;
  /** The body parts that the page opens with. */
  initialBodyParts?: readonly string[];
  excludeExerciseId?: string | null;
  onCancel: () => void;
  /** Gets the exercises in the order of choosing. The opener closes the page. */
  onSave: (exercises: Exercise[]) => void;
}

/** The page on which exercises of the library are found and chosen. Each opening starts afresh. */
export const ExercisePickerPage = (props: ExercisePickerPageProps) => (
  <Sheet screen open={props.open}>
    <ExercisePicker {...props} />
  </Sheet>
);
