import { dateLocaleFor } from "@/i18n/date-locale";
import { tField } from "@/i18n/translate";
import type { Exercise } from "./records";

/** An exercise's name with a capital first letter, since the library stores it in lower case. Empty if it has none. */
export function exerciseName({ name }: Pick<Exercise, "name">, language: string): string {
  const [first = "", ...rest] = tField(name, language);
  return first.toLocaleUpperCase(dateLocaleFor(language)) + rest.join("");
}

/** The name of an exercise in a running workout: a swapped one may only have `exerciseName`. */
export const sessionExerciseName = (
  exercise: { name?: Exercise["name"]; exerciseName?: Exercise["name"] },
  language: string,
): string => exerciseName(exercise, language) || exerciseName({ name: exercise.exerciseName }, language);
