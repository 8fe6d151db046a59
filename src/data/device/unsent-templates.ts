import { numberOrZero } from "@/domain/numbers";
import type { NutritionForm } from "@/domain/nutrition/plan-form";
import type { NutritionPlan } from "@/domain/nutrition/records";
import { asArray, localizedName } from "@/domain/replies";
import { readDeviceItem, writeDeviceItem } from "@/platform/storage";

// What a coach changes in a meal template lies on the phone until the server has it, under its account, so that no end
// of the app can lose it.

interface UnsentTemplate {
  form: NutritionForm;
  /** Marks of all that the server may hold as long as nobody has changed the template on another device. */
  known: number[];
}

/** By the ids of the templates. */
type UnsentTemplates = Readonly<Record<string, UnsentTemplate>>;

const keyOf = (owner: string) => `korvane.unsentTemplates.${owner}`;

export function unsentTemplatesOf(owner: string): UnsentTemplates {
  try {
    return JSON.parse(readDeviceItem(keyOf(owner)) ?? "{}");
  } catch {
    return {};
  }
}

function write(owner: string, templates: UnsentTemplates): void {
  writeDeviceItem(keyOf(owner), Object.keys(templates).length > 0 ? JSON.stringify(templates) : null);
}

/** A number for what a template holds. It is the same for the template as the server shows it and as it is sent. */
export function markOf({ name, description, meals }: NutritionPlan): number {
  const contents = asArray(meals).map((meal) => [
    ...[meal.name, meal.dayType, meal.mealTiming, numberOrZero(meal.targetCalories)],
    ...asArray(meal.foods).map(({ foodId, quantity, unit }) => [foodId, numberOrZero(quantity), unit]),
  ]);
  const text = JSON.stringify([localizedName(name), description || "", contents]);
  let mark = 0;
  for (let place = 0; place < text.length; place++) mark = (Math.imul(mark, 31) + text.charCodeAt(place)) | 0;
  return mark;
}

/** Keeps a template as it should become; `stored` is what the server holds, or will if a save arrives. */
export function keepUnsentTemplate(
  owner: string,
  id: string,
  form: NutritionForm,
  stored: NutritionPlan | undefined,
): void {
  const all = unsentTemplatesOf(owner);
  const known = new Set(all[id]?.known);
  if (stored) known.add(markOf(stored));
  write(owner, { ...all, [id]: { form, known: [...known] } });
}

export function forgetUnsentTemplate(owner: string, id: string): void {
  const { [id]: kept, ...others } = unsentTemplatesOf(owner);
  if (kept) write(owner, others);
}

/** Whether the server holds nothing but what this phone knew of or has sent. */
export const isStillKnown = ({ known }: UnsentTemplate, stored: NutritionPlan): boolean =>
  known.includes(markOf(stored));
