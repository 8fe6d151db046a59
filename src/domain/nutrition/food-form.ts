import { numberOrNull, numberOrZero, roundTo } from "../numbers";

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

export const emptyCreateFoodForm = (searchText = ""): CreateFoodFormValues => ({
  name: searchText,
  brandName: "",
  servingSize: "100",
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

const isEmptyOrPositive = (text: string) => (numberOrNull(text) ?? -1) >= 0;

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

/** The body that creates the food, named in the language the user works in. */
export function createFoodPayload(form: CreateFoodFormValues, language = "en"): CreateFoodPayload {
  const brandName = form.brandName.trim();
  return {
    name: { [language]: form.name.trim() },
    ...(brandName && { brandName }),
    servingSize: numberOrZero(form.servingSize) || 100,
    servingUnit: form.servingUnit || "g",
    calories: numberOrZero(form.calories),
    protein: numberOrZero(form.protein),
    carbs: numberOrZero(form.carbs),
    fat: numberOrZero(form.fat),
    visibility: form.visibility === "shared" ? "shared" : "private",
    sourceType: "user_submitted",
  };
}
