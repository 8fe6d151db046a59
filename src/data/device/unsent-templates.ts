import { numberOrZero } from "@/domain/numbers";
import type { NutritionForm } from "@/domain/nutrition/plan-form";
import type { NutritionPlan } from "@/domain/nutrition/records";
import { asArray, localizedName } from "@/domain/replies";
import { readDeviceItem, writeDeviceItem } from "@/platform/storage/device-storage";

// A coach's changes to meal templates are stored per account until the server has them, so that they survive the end of
// the app.

export interface UnsentTemplate {
  form: NutritionForm;
  /** The server's version that `form` builds on. Version 1.0.0 stored none. */
  base?: NutritionForm;
  /** Hashes of forms that were sent without a response: the server may hold one of them. */
  known: readonly number[];
}

/** By template id. */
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

export function storeTemplateOnPhone(owner: string, id: string, { form, base, known }: UnsentTemplate): void {
  write(owner, { ...unsentTemplatesOf(owner), [id]: { form, base, known } });
}

export function removeTemplateFromPhone(owner: string, id: string): void {
  const { [id]: removed, ...others } = unsentTemplatesOf(owner);
  if (removed) write(owner, others);
}

/** A hash of a template's content. It is the same for the fetched template and for the one that is sent. */
export function templateHash({ name, description, meals }: NutritionPlan): number {
  const contents = asArray(meals).map((meal) => [
    ...[meal.name, meal.dayType, meal.mealTiming, numberOrZero(meal.targetCalories)],
    ...asArray(meal.foods).map(({ foodId, quantity, unit }) => [foodId, numberOrZero(quantity), unit]),
  ]);
  const text = JSON.stringify([localizedName(name), description || "", contents]);
  let mark = 0;
  for (let place = 0; place < text.length; place++) mark = (Math.imul(mark, 31) + text.charCodeAt(place)) | 0;
  return mark;
}
