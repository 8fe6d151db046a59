import { isUnreadable } from "../numbers";
import { dayIndexOf, type TrainingForm } from "./training-form";

/** The first day with an invalid weight; null for none. */
export function dayWithUnreadableWeight(form: TrainingForm): number | null {
  const rows = form.exercises.filter(({ setRows }) => setRows.some(({ weightKg }) => isUnreadable(weightKg)));
  return rows.length > 0 ? Math.min(...rows.map(dayIndexOf)) : null;
}
