import { numberFormatFor } from "../formatters";
import { enteredNumber, numberOrZero, roundTo } from "../numbers";
import { asArray, type Reply, unwrap } from "../replies";
import {
  type FoodAmount,
  multiplyMacros,
  normalizeAmountUnit,
  resolveStoredFoodAmount,
  scaleFoodMacros,
} from "./food-amounts";
import type { Food, LoggedFood, MacroFields, Macros, MealLog, NutritionProfile } from "./records";

export const DEFAULT_CALORIE_TARGET = 2200;
export const DEFAULT_PROTEIN_TARGET_G = 165;
export const DEFAULT_CARBS_TARGET_G = 240;
export const DEFAULT_FAT_TARGET_G = 70;

export const MACRO_ICON_SRC: Record<keyof Macros, string> = {
  calories: "/cardIcons/calo.svg",
  protein: "/cardIcons/protein.svg",
  carbs: "/cardIcons/carbs.svg",
  fat: "/cardIcons/fat.svg",
};

export const sumMacros = (values: readonly Macros[]): Macros =>
  values.reduce(
    (sum, { calories, protein, carbs, fat }) => ({
      calories: sum.calories + calories,
      protein: sum.protein + protein,
      carbs: sum.carbs + carbs,
      fat: sum.fat + fat,
    }),
    { calories: 0, protein: 0, carbs: 0, fat: 0 },
  );

/**
 * How much of a food was logged. Some entries contain grams under another unit; in doubt, the interpretation that is
 * closer to the entry's stored energy wins: 25 strawberries stay 25 pieces.
 */
export function loggedFoodAmount(
  logged: LoggedFood | null | undefined,
  food: Food | null | undefined = logged?.food,
): FoodAmount {
  const likely = resolveStoredFoodAmount(logged, food);
  const literal: FoodAmount = { quantity: likely.quantity, unit: normalizeAmountUnit(logged?.unit) };
  const stored = numberOrZero(logged?.calories);
  if (likely.unit === literal.unit || stored <= 0) return likely;
  const missedBy = ({ quantity, unit }: FoodAmount) =>
    Math.abs(scaleFoodMacros(food, quantity, unit).calories - stored);
  return missedBy(literal) < missedBy(likely) ? literal : likely;
}

/** The macros of a logged food, from the library food's current values if there are any. */
export function mealLogFoodMacros(logged: LoggedFood | null | undefined): Macros {
  const food = logged?.food;
  const { quantity, unit } = loggedFoodAmount(logged);
  if (quantity === 0 || numberOrZero(food?.servingSize) <= 0) return multiplyMacros(logged, 1);
  return multiplyMacros(food, scaleFoodMacros(food, quantity, unit).scale);
}

const COUNTED_STATUSES = ["approved", "pending_review", "pending_sync"];

/**
 * Whether a meal counts as eaten: also while it is pending (for the coach's review or to be sent), but not if rejected.
 */
export const countsAsEaten = (log: MealLog | null | undefined): boolean =>
  COUNTED_STATUSES.includes(String(log?.status || "approved").toLowerCase());

export const sumMealLogsMacros = (logs: readonly MealLog[] | null | undefined): Macros =>
  sumMacros(
    asArray(logs)
      .filter(countsAsEaten)
      .flatMap((log) => asArray(log?.foods).map(mealLogFoodMacros)),
  );

export function resolveNutritionTargets(reply: Reply<NutritionProfile>): Macros {
  const profile = unwrap(reply);
  return {
    calories: numberOrZero(profile?.targetCalories) || DEFAULT_CALORIE_TARGET,
    protein: numberOrZero(profile?.targetProteinG) || DEFAULT_PROTEIN_TARGET_G,
    carbs: numberOrZero(profile?.targetCarbsG) || DEFAULT_CARBS_TARGET_G,
    fat: numberOrZero(profile?.targetFatG) || DEFAULT_FAT_TARGET_G,
  };
}

/** In whole numbers, as they are shown. */
export function roundedMacros({ calories, protein, carbs, fat }: MacroFields): Macros {
  const whole = (value: unknown) => roundTo(numberOrZero(value));
  return { calories: whole(calories), protein: whole(protein), carbs: whole(carbs), fat: whole(fat) };
}

export const formatNutritionNumber = (value: unknown, language = "en"): string =>
  numberFormatFor(language).format(roundTo(numberOrZero(value)));

export function formatMacroFixed(value: unknown): string {
  const number = enteredNumber(value);
  return number === null ? "—" : String(roundTo(number, 2));
}
