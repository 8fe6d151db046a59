import { dateLocaleFor } from "@/i18n/date-locale";
import { tField } from "@/i18n/translate";
import type { Exercise } from "./records";

/** The library keeps its names in small letters: they begin with a capital here. Empty for a nameless one. */
export function exerciseName({ name }: Pick<Exercise, "name">, language: string): string {
  const [first = "", ...rest] = tField(name, language);
  return first.toLocaleUpperCase(dateLocaleFor(language)) + rest.join("");
}

/** An exercise of a workout under way: swapped ones may bear only the name that was picked. */
export const sessionExerciseName = (
  exercise: { name?: Exercise["name"]; exerciseName?: Exercise["name"] },
  language: string,
): string => exerciseName(exercise, language) || exerciseName({ name: exercise.exerciseName }, language);
