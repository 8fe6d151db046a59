import { normalizeDecimalInput } from "@/i18n/digits";
import { translate } from "@/i18n/translate";
import { checkEntry, entryOf, shownEntry } from "./profile-entry";
import { PROFILE_FIELD_GROUPS, type ProfileField } from "./profile-fields";

const t = (...args: Parameters<typeof translate> extends [unknown, ...infer Rest] ? Rest : never) =>
  translate("en", ...args);
const FIELDS = new Map(
  PROFILE_FIELD_GROUPS.flatMap(({ fields }) => fields.map((field) => [field.key, field] as const)),
);
const fieldOf = (key: ProfileField["key"]) => FIELDS.get(key) as ProfileField;

test.each<[ProfileField["key"], string, string | number | null]>([
  ["weightKg", "72,5", 72.5],
  ["weightKg", "٧٢٫٥", 72.5],
  ["weightKg", "299.96", 300],
  ["heightCm", "180.6", 181],
  ["ageYears", "", null],
  ["phone", "  ", null],
  ["bio", " Early bird ", "Early bird"],
  ["gender", "", null],
])("%s typed as '%s' is saved as %s", (key, typed, value) => {
  const field = fieldOf(key);
  const text = field.type === "number" ? normalizeDecimalInput(typed) : typed;
  expect(checkEntry(field, text, t)).toEqual({ value });
});

// The range is checked before rounding: a height of 99.6 would be rounded into it.
test.each<[ProfileField["key"], string]>([
  ["heightCm", "99.6"],
  ["weightKg", "300.04"],
  ["weightKg", "1.234.5"],
  ["ageYears", "12"],
  ["name", "   "],
])("%s can't be '%s'", (key, typed) => {
  expect(checkEntry(fieldOf(key), typed, t)).toHaveProperty("problem");
});

test.each<[ProfileField["key"], unknown, string]>([
  ["goal", "lose", "Weight loss"],
  ["goal", "marathon", "marathon"],
  ["activityLevel", "couch", ""],
  ["activityLevel", "athlete", "Expert"],
  ["weightKg", "72.5", "72.5 kg"],
  ["ageYears", 0, "0"],
  ["gender", null, ""],
])("%s stored as %s reads '%s'", (key, stored, shown) => {
  const field = fieldOf(key);
  const entry = entryOf(field, { user: null, nutrition: { [key]: stored } });
  expect(shownEntry(field, entry, t)).toBe(shown);
});
