import { useState } from "react";
import type { Exercise } from "@/domain/training/records";
import { Sheet } from "@/ui/sheet/Sheet";
import { ExerciseDetail, type ExerciseDetailProps } from "./detail/ExerciseDetail";

export interface ExerciseDetailSheetProps extends Omit<ExerciseDetailProps, "opened"> {
  open: boolean;
  /** The id and some other fields are enough: the rest is fetched. */
  exercise: Exercise | null;
}

/** Everything about one exercise: how it is done, and how it went so far. */
export function ExerciseDetailSheet({ open, exercise, ...rest }: ExerciseDetailSheetProps) {
  // While the page closes, `exercise` may be null already.
  const [shown, setShown] = useState(exercise);
  if (exercise && exercise !== shown) setShown(exercise);
  return (
    <Sheet screen open={open && exercise !== null} onClose={rest.onClose}>
      {shown ? <ExerciseDetail key={shown.id} opened={shown} {...rest} /> : null}
    </Sheet>
  );
}
