import { parseTyped, roundTo } from "@/domain/numbers";
import { fieldText } from "@/domain/nutrition/calculator-form";
import { normalizedNutritionValue } from "@/domain/nutrition/profile-values";
import { type TextKey, type TextParams, type Translate, textOr } from "@/i18n/translate";
import type { ProfileField, ProfileRecords } from "./profile-fields";

/** More than any field stores: the range is checked before rounding. */
const TYPED_DECIMALS = 6;

/** The field's value as its editor shows it; empty for none. */
export const entryOf = (field: ProfileField, { user, nutrition }: ProfileRecords): string =>
  fieldText(
    field.source === "user" ? user?.[field.key] : normalizedNutritionValue(field.key, nutrition?.[field.key]),
  );

/** The same as its row shows it. */
export function shownEntry(field: ProfileField, entry: string, t: Translate): string {
  if (entry === "") return "";
  if (field.type === "choice") return textOr(t, `${field.optionTexts}.${entry}`, entry);
  return field.type === "number" && field.unitKey ? `${entry} ${t(field.unitKey)}` : entry;
}

/** What is to be saved, where null clears the field, or what is wrong with it. */
type CheckedEntry = { value: string | number | null } | { problem: TextKey; params: TextParams };

export function checkEntry(field: ProfileField, typed: string, t: Translate): CheckedEntry {
  const text = typed.trim();
  if (field.required && text === "")
    return { problem: "app.profile.errors.required", params: { field: t(field.labelKey) } };
  if (field.type !== "number" || text === "") return { value: text || null };
  const [lowest, highest] = field.range;
  const number = parseTyped(text, TYPED_DECIMALS);
  if (number === null || number < lowest || number > highest)
    return { problem: "app.profile.errors.range", params: { lowest, highest } };
  return { value: roundTo(number, field.decimals) };
}
