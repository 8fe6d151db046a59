import type { Translate } from "@/i18n/translate";
import { numberBlankAsZero, numberOrZero, roundTo } from "../numbers";
import { isServedByCount, isTooRichForGrams, MOST_COUNTED, multiplyMacros } from "./food-amounts";
import { valuesPerPieceText } from "./food-detail";

export const SERVING_UNITS = ["g", "ml", "piece", "cup", "plate"] as const;
export const FOOD_VISIBILITY = { private: "private", shared: "shared" } as const;

/** A new food as it is typed; numbers are for one serving. */
export interface CreateFoodFormValues {
  name: string;
  brandName: string;
  servingSize: string;
  servingUnit: string;
  calories: string;
  protein: string;
  carbs: string;
  fat: string;
  visibility: keyof typeof FOOD_VISIBILITY;
}

export interface CreateFoodPayload {
  name: Record<string, string>;
  brandName?: string;
  servingSize: number;
  servingUnit: string;
  calories: number;
  protein: number;
  carbs: number;
  fat: number;
  visibility: keyof typeof FOOD_VISIBILITY;
  sourceType: "user_submitted";
}

const UNTOUCHED_SIZE = 100;

export const emptyCreateFoodForm = (searchText = ""): CreateFoodFormValues => ({
  name: searchText,
  brandName: "",
  servingSize: String(UNTOUCHED_SIZE),
  servingUnit: "g",
  calories: "",
  protein: "",
  carbs: "",
  fat: "",
  visibility: "private",
});

export const caloriesFromMacros = ({ protein, carbs, fat }: CreateFoodFormValues): number =>
  roundTo(numberOrZero(protein) * 4 + numberOrZero(carbs) * 4 + numberOrZero(fat) * 9);

/** Compares the typed energy with that of the macros; small differences come from rounding on the package. */
export function macroCalorieCheck(form: CreateFoodFormValues) {
  const fromMacros = caloriesFromMacros(form);
  const entered = roundTo(numberOrZero(form.calories));
  const difference = Math.abs(entered - fromMacros);
  const mismatch = entered > 0 && fromMacros > 0 && difference > 25 && difference > entered / 10;
  return { mismatch, fromMacros, entered };
}

const isEmptyOrPositive = (text: string) => (numberBlankAsZero(text) ?? -1) >= 0;

/** Whether the food may be saved. Macros may stay empty, but not be unreadable or below zero. */
export const canSubmitCreateFood = ({
  name,
  servingSize,
  calories,
  protein,
  carbs,
  fat,
}: CreateFoodFormValues): boolean =>
  name.trim().length > 1 &&
  numberOrZero(servingSize) > 0 &&
  numberOrZero(calories) > 0 &&
  [protein, carbs, fat].every(isEmptyOrPositive);

/**
 * A serving of more than a few pieces counts as a weight: "12 pieces" as 12 g. If that is too light for their energy,
 * the food is saved as one piece with its share of the values. 100 is the field's default: choosing only "piece" beside
 * it means one piece of 100 g.
 */
function servingToSend(form: CreateFoodFormValues) {
  const servingSize = numberOrZero(form.servingSize) || UNTOUCHED_SIZE;
  const isCount =
    form.servingUnit === "piece" &&
    servingSize > MOST_COUNTED &&
    servingSize !== UNTOUCHED_SIZE &&
    isTooRichForGrams(servingSize, form.calories);
  return isCount
    ? { servingSize: 1, ...multiplyMacros(form, 1 / servingSize) }
    : { servingSize, ...multiplyMacros(form, 1) };
}

/** The body that creates the food, named in the language the user works in. */
export function createFoodPayload(form: CreateFoodFormValues, language = "en"): CreateFoodPayload {
  const brandName = form.brandName.trim();
  return {
    name: { [language]: form.name.trim() },
    ...(brandName && { brandName }),
    ...servingToSend(form),
    servingUnit: form.servingUnit || "g",
    visibility: form.visibility === "shared" ? "shared" : "private",
    sourceType: "user_submitted",
  };
}

/**
 * Explains what the values of "20 pieces" will refer to: one piece of 20 g, since the numbers don't tell whether it was
 * a count. Null if the pieces are counted, or the unit isn't "piece".
 */
export function weighedPieceText(form: CreateFoodFormValues, t: Translate): string | null {
  if (form.servingUnit !== "piece" || numberOrZero(form.servingSize) <= 0) return null;
  const food = createFoodPayload(form);
  return isServedByCount(food) ? null : valuesPerPieceText(food, t);
}
