import type { Exercise } from "@/domain/training/records";
import { useI18n } from "@/i18n/provider";
import { ExercisePickerPage } from "../library/ExercisePickerPage";

interface Answers {
  add: { mode?: "add"; onConfirm: (exercises: Exercise[]) => void };
  replace: { mode: "replace"; onConfirm: (exercise: Exercise) => void };
}

export type AddExerciseSheetProps = Answers[keyof Answers] & {
  open: boolean;
  onClose: () => void;
  /** The chosen exercises are being saved. */
  busy?: boolean;
  title?: string | null;
  /** The label of the save button for a number of exercises. */
  confirmLabel?: ((count: number) => string) | null;
  initialBodyParts?: readonly string[];
};

/** Chooses exercises for a program: several to add, or one that replaces another. The caller closes it. */
export function AddExerciseSheet({
  open,
  onClose,
  busy,
  title,
  confirmLabel,
  initialBodyParts,
  ...answer
}: AddExerciseSheetProps) {
  const { t } = useI18n();
  const isSingle = answer.mode === "replace";
  const confirm = (picked: Exercise[]) => {
    if (answer.mode !== "replace") answer.onConfirm(picked);
    else if (picked[0]) answer.onConfirm(picked[0]);
  };
  return (
    <ExercisePickerPage
      open={open}
      title={title || t(isSingle ? "plans.changeExercise" : "app.library.addExercise.title")}
      isSingle={isSingle}
      initialBodyParts={initialBodyParts}
      busy={busy}
      saveLabel={confirmLabel}
      onCancel={onClose}
      onSave={confirm}
    />
  );
}
