import type { LocalizedText } from "@/i18n/translate";
import { filterFields } from "../filter-fields";
import { enteredNumber, numberBlankAsZero } from "../numbers";
import { foodInGrams, referenceServingGrams } from "../nutrition/food-amounts";
import type { Food } from "../nutrition/records";
import { typedAmount } from "../nutrition/typed-amount";
import type { Numeric } from "../records";

// The superadmin's form for a food of the library: every field is text.

const EMPTY = {
  nameEn: "",
  nameAr: "",
  nameDe: "",
  category: "",
  brandName: "",
  barcode: "",
  imageUrl: "",
  locale: "",
  sourceType: "user_submitted",
  dietaryType: "",
  keywords: "",
  servingSize: "100",
  servingUnit: "g",
  calories: "",
  protein: "",
  carbs: "",
  fat: "",
  fiber: "",
  sugar: "",
  sodium: "",
};

export type SaFoodForm = typeof EMPTY;
export const emptyFoodForm = (): SaFoodForm => ({ ...EMPTY });

export const FOOD_SOURCES = ["user_submitted", "verified_admin", "import", "ai_pending_approved"] as const;
export const FOOD_VALUES = ["calories", "protein", "carbs", "fat", "fiber", "sugar", "sodium"] as const;
const NUMBERS = ["servingSize", ...FOOD_VALUES] as const;

/** A food that the AI has estimated in a scan. */
export interface PendingFoodItem {
  id: string;
  name?: string | null;
  category?: string | null;
  status?: string | null;
  createdAt?: string | null;
  estimatedNutrition?:
    | (Partial<Record<(typeof FOOD_VALUES)[number], Numeric>> & {
        names?: LocalizedText;
        servingSize?: Numeric;
        estimatedQuantityGrams?: Numeric;
        servingUnit?: string | null;
        dietaryType?: unknown;
        keywords?: string | string[] | null;
      })
    | null;
}

/** Rounds the exact value: 2.675 is slightly below the half. */
const toHundredths = (value: number): number => Number(value.toFixed(2));

function numberText(value: unknown): string {
  const number = enteredNumber(value);
  return number === null ? "" : String(toHundredths(number));
}

function readJson(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
}

/** Names by language. Older foods store them as JSON text, or as one plain name. */
export function parseLocalizedName(name: LocalizedText): Partial<Record<string, string | null>> {
  if (!name) return {};
  if (typeof name === "object") return name;
  const stored = readJson(name);
  return typeof stored === "object" && stored !== null ? stored : { en: name };
}

/** Converts a value that may be stored as text, list or object to text. */
export function parseDietaryType(value: unknown): string {
  if (value === null || value === undefined) return "";
  if (typeof value === "object") return Object.values(value).join(", ");
  if (typeof value !== "string") return String(value);
  const stored = readJson(value);
  const isMore = typeof stored === "string" || (typeof stored === "object" && stored !== null);
  return isMore && stored !== value ? parseDietaryType(stored) : value;
}

/** The languages in which names are kept, as fields of a form. */
export const namesOf = (name: LocalizedText) => {
  const { en, ar, de } = parseLocalizedName(name);
  return { nameEn: en ?? "", nameAr: ar ?? "", nameDe: de ?? "" };
};

const valuesOf = (source: Partial<Record<(typeof FOOD_VALUES)[number], unknown>>) =>
  Object.fromEntries(FOOD_VALUES.map((field) => [field, numberText(source[field])])) as Pick<
    SaFoodForm,
    (typeof FOOD_VALUES)[number]
  >;

const isGiven = (value: unknown): boolean => value !== null && value !== undefined;

export const foodToForm = (food: Food): SaFoodForm => ({
  ...EMPTY,
  ...namesOf(food.name),
  category: food.category ?? "",
  brandName: food.brandName ?? "",
  barcode: food.barcode ?? "",
  imageUrl: food.imageUrl ?? "",
  locale: food.locale ?? "",
  keywords: food.keywords ?? "",
  sourceType: food.sourceType || EMPTY.sourceType,
  dietaryType: parseDietaryType(food.dietaryType),
  servingSize: isGiven(food.servingSize) ? numberText(food.servingSize) : EMPTY.servingSize,
  servingUnit: food.servingUnit || EMPTY.servingUnit,
  ...valuesOf(food),
});

export function pendingItemToForm({ name, category, estimatedNutrition }: PendingFoodItem): SaFoodForm {
  const estimate = estimatedNutrition ?? {};
  const { keywords, servingSize, estimatedQuantityGrams } = estimate;
  const names = namesOf(estimate.names);
  const size = [servingSize, estimatedQuantityGrams].find(isGiven);
  return {
    ...EMPTY,
    ...names,
    nameEn: names.nameEn || name || "",
    category: category ?? "",
    sourceType: "ai_pending_approved",
    dietaryType: parseDietaryType(estimate.dietaryType),
    keywords: (Array.isArray(keywords) ? keywords.join(",") : keywords) ?? name ?? "",
    servingSize: isGiven(size) ? numberText(size) : EMPTY.servingSize,
    servingUnit: estimate.servingUnit || EMPTY.servingUnit,
    ...valuesOf(estimate),
  };
}

/** The numbers that are invalid or negative. An unedited stored number may have any decimals. */
export const unreadableIn = (form: SaFoodForm, stored: SaFoodForm | null): ReadonlySet<keyof SaFoodForm> =>
  new Set(NUMBERS.filter((field) => typedAmount(form[field], stored?.[field]) === null));

const textOrNull = (text: string): string | null => text.trim() || null;

const hundredths = (text: string): number | null => {
  const number = enteredNumber(text);
  return number === null ? null : toHundredths(number);
};

function sizeOf(text: string): number {
  const size = numberBlankAsZero(text);
  if (!size) return 100;
  return size < 0 ? 1 : size;
}

export type SaFoodPayload = ReturnType<typeof formToFoodPayload>;

/** The whole food as a request body. Doesn't validate the texts: the form has done so. */
export const formToFoodPayload = (form: SaFoodForm) =>
  ({
    name: {
      en: form.nameEn.trim(),
      ...(form.nameAr && { ar: form.nameAr.trim() }),
      ...(form.nameDe && { de: form.nameDe.trim() }),
    },
    calories: hundredths(form.calories) ?? 0,
    protein: hundredths(form.protein) ?? 0,
    carbs: hundredths(form.carbs) ?? 0,
    fat: hundredths(form.fat) ?? 0,
    fiber: hundredths(form.fiber),
    sugar: hundredths(form.sugar),
    sodium: hundredths(form.sodium),
    servingSize: sizeOf(form.servingSize),
    servingUnit: form.servingUnit.trim() || "g",
    category: textOrNull(form.category),
    imageUrl: textOrNull(form.imageUrl),
    brandName: textOrNull(form.brandName),
    barcode: textOrNull(form.barcode),
    locale: textOrNull(form.locale),
    sourceType: form.sourceType.trim() || "user_submitted",
    keywords: textOrNull(form.keywords),
    dietaryType: textOrNull(form.dietaryType),
  }) satisfies Record<Exclude<keyof SaFoodForm, `name${string}`> | "name", unknown>;

/**
 * "10 pieces" are a count if a client has entered them, and 10 g from any other source. If the source is changed, the
 * serving is converted to one piece in grams: otherwise ten tomatoes would count a hundredfold.
 */
function servingAsMeant(food: SaFoodPayload, formerSource: string): Partial<SaFoodPayload> {
  const former = { ...food, sourceType: formerSource };
  const formerGrams = referenceServingGrams(former);
  if (formerGrams === referenceServingGrams(food)) return {};
  const { servingSize } = foodInGrams(former);
  const values = FOOD_VALUES.map((field) => {
    const value = food[field];
    return [field, value === null ? null : toHundredths((value * servingSize) / formerGrams)];
  });
  return { servingSize, ...Object.fromEntries(values) };
}

/** Only the changed fields: others may have been edited elsewhere since. The names are sent together. */
export function changedFoodFields(
  form: SaFoodForm,
  changes: Partial<SaFoodForm>,
  stored: SaFoodForm | null,
): Partial<SaFoodPayload> {
  const changed = new Set(Object.keys(changes).map((field) => (/^name[A-Z]/.test(field) ? "name" : field)));
  const food = formToFoodPayload(form);
  const isServingTyped = changed.has("servingSize") || changed.has("servingUnit");
  return {
    ...filterFields(food, (field) => changed.has(field)),
    ...(stored && !isServingTyped && servingAsMeant(food, stored.sourceType)),
  };
}

/** The values that fill empty fields of a form. */
export const fillingOf = (form: SaFoodForm, filled: SaFoodForm): Partial<SaFoodForm> =>
  filterFields(filled, (field, text) => text !== "" && form[field as keyof SaFoodForm].trim() === "");
