import { Sheet } from "@/ui/sheet/Sheet";
import { ExercisePicker, type ExercisePickerProps } from "./picker/ExercisePicker";

/** The page on which exercises of the library are found and chosen. Each opening starts afresh. */
export const ExercisePickerPage = (props: ExercisePickerProps) => (
  <Sheet screen open={props.open} onClose={props.onCancel}>
    <ExercisePicker {...props} />
  </Sheet>
);
