import { parseTyped } from "../numbers";
import { dayIndexOf, type TrainingForm } from "./training-form";

/** A text that stands for no weight, such as "1.2.5". Saved, it would become 0 kg. */
export const isWeightUnreadable = (text: string): boolean =>
  text.trim() !== "" && parseTyped(text, 3) === null;

/** The first day with such a weight. */
export function dayWithUnreadableWeight(form: TrainingForm): number | null {
  const rows = form.exercises.filter(({ setRows }) =>
    setRows.some(({ weightKg }) => isWeightUnreadable(weightKg)),
  );
  return rows.length > 0 ? Math.min(...rows.map(dayIndexOf)) : null;
}
