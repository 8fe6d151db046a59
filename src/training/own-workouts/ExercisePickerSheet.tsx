import { alternativeBodyParts } from "@/domain/training/exercise-taxonomy";
import type { Exercise } from "@/domain/training/records";
import { useI18n } from "@/i18n/provider";
import { ExercisePickerPage } from "../library/ExercisePickerPage";

export interface ExercisePickerSheetProps {
  open: boolean;
  /** Also called after every pick. */
  onClose: () => void;
  /** Asks for one exercise, unless there is an `onPickMany`. */
  onPick?: (exercise: Exercise) => void;
  onPickMany?: (exercises: Exercise[]) => void;
  title?: string;
  /** It opens with exercises for this part of the body. */
  defaultBodyPart?: string | null;
  excludeExerciseId?: string | null;
}

/** The exercise library, opened from a workout. */
export function ExercisePickerSheet({
  open,
  onClose,
  onPick,
  onPickMany,
  title,
  defaultBodyPart,
  excludeExerciseId,
}: ExercisePickerSheetProps) {
  const { t } = useI18n();
  const pick = (picked: Exercise[]) => {
    const [first] = picked;
    if (!first) return;
    if (onPickMany) onPickMany(picked);
    else onPick?.(first);
    onClose();
  };
  return (
    <ExercisePickerPage
      open={open}
      title={title ?? t("app.workout.libraryTitle")}
      isSingle={Boolean(onPick && !onPickMany)}
      initialBodyParts={alternativeBodyParts(defaultBodyPart)}
      excludeExerciseId={excludeExerciseId}
      onCancel={onClose}
      onSave={pick}
    />
  );
}
