import type { Translate } from "@/i18n/translate";
import { bodyPartIcon, equipmentIcon, equipmentIconName } from "./exercise-pictures";
import { bodyPartLabel, EXERCISE_BODY_PARTS, EXERCISE_EQUIPMENT, equipmentLabel } from "./exercise-taxonomy";
import type { Exercise } from "./records";

export interface ExerciseFilterOption {
  value: string;
  label: string;
  icon: string | null;
  /** The glyph for equipment without a picture. */
  iconName?: string;
}

export const exerciseFilterOptions = (t: Translate, bodyParts = EXERCISE_BODY_PARTS) => ({
  bodyPartOptions: bodyParts.map(
    (value): ExerciseFilterOption => ({
      value,
      label: bodyPartLabel(t, value),
      icon: bodyPartIcon(value),
    }),
  ),
  equipmentOptions: EXERCISE_EQUIPMENT.map(
    (value): ExerciseFilterOption => ({
      value,
      label: equipmentLabel(t, value),
      icon: equipmentIcon(value),
      iconName: equipmentIconName(value),
    }),
  ),
});

/** What an exercise trains and with what: "Chest · Barbell". Empty where neither is known. */
export const exerciseDetail = ({ bodyPart, equipment }: Exercise, t: Translate): string =>
  [bodyPart && bodyPartLabel(t, bodyPart), equipment && equipmentLabel(t, equipment)]
    .filter(Boolean)
    .join(" · ");

interface SelectionRules {
  /** One exercise at most: another one takes its place. */
  single?: boolean;
  /** With `single`, whether picking the same exercise again drops it. */
  deselectInSingle?: boolean;
}

/** The picked exercises, in the order of picking, after one was tapped. */
export function toggleExercise(
  picked: readonly Exercise[],
  exercise: Exercise,
  { single = false, deselectInSingle = true }: SelectionRules = {},
): readonly Exercise[] {
  const isPicked = picked.some(({ id }) => id === exercise.id);
  if (single) return isPicked && deselectInSingle ? [] : [exercise];
  return isPicked ? picked.filter(({ id }) => id !== exercise.id) : [...picked, exercise];
}
