import type { ListedExercise } from "@/domain/training/exercise-list";

/** The props that a row and a card share: an exercise that can be chosen and previewed. */
export interface ExerciseChoiceProps {
  exercise: ListedExercise;
  name: string;
  /** Body part and equipment; may be empty. */
  detail: string;
  isSelected: boolean;
  isSingle: boolean;
  aboutLabel: string;
  onToggle: (exercise: ListedExercise) => void;
  onPreview: (exercise: ListedExercise) => void;
}

export const choiceAccessibility = ({ name, detail, isSelected, isSingle }: ExerciseChoiceProps) => ({
  accessibilityRole: isSingle ? ("radio" as const) : ("checkbox" as const),
  "aria-checked": isSelected,
  accessibilityLabel: detail ? `${name}, ${detail}` : name,
});
