import type { Translate } from "@/i18n/translate";
import { parseTimestamp } from "../dates";
import { numberOrZero } from "../numbers";
import { asArray, localizedName } from "../replies";
import {
  AMOUNT_UNITS,
  type AmountUnit,
  intendedAmount,
  multiplyMacros,
  scaleFoodMacros,
} from "./food-amounts";
import { countsAsEaten, mealLogFoodMacros, sumMacros } from "./macros";
import { resolveMealSlotKey } from "./meal-slots";
import type { Food, LoggedFood, Macros, MealLog } from "./records";

/** The slots of a client who follows no meal plan. */
export const SOLO_MEAL_SLOTS = ["breakfast", "lunch", "dinner", "snack"] as const;
export type SoloSlotKey = (typeof SOLO_MEAL_SLOTS)[number];

/** A logged food as a row shows it. */
export interface SoloSlotFood {
  id: string;
  name: string;
  waitingForCoach: boolean;
  quantity: number;
  unit: string;
  macros: Macros;
  mealLog: MealLog;
  logFood: LoggedFood;
}

export interface SoloSlot {
  slotKey: SoloSlotKey;
  foods: SoloSlotFood[];
  totals: Macros;
}

const statusOf = (log: MealLog) => String(log.status || "approved").toLowerCase();

export const foodsOfMealLog = (mealLog: MealLog, language: string, t: Translate): SoloSlotFood[] =>
  asArray(mealLog.foods)
    .filter(Boolean)
    .map((logFood) => ({
      id: logFood.id || `${mealLog.id}-${logFood.foodId}`,
      name:
        localizedName(logFood.food?.name, language) ||
        logFood.notes ||
        mealLog.notes ||
        t("app.nutrition.unnamedFood"),
      waitingForCoach: statusOf(mealLog) === "pending_review",
      quantity: numberOrZero(logFood.quantity),
      unit: logFood.unit || "",
      macros: mealLogFoodMacros(logFood),
      mealLog,
      logFood,
    }));

const isSoloSlot = (slot: string): slot is SoloSlotKey =>
  (SOLO_MEAL_SLOTS as readonly string[]).includes(slot);

export function soloSlotForMealLog(log: MealLog): SoloSlotKey {
  const slot = resolveMealSlotKey(log);
  return isSoloSlot(slot) ? slot : "snack";
}

const createdAt = (log: MealLog): number => parseTimestamp(log.createdAt)?.getTime() ?? 0;

const isUnsent = (log: MealLog): boolean => statusOf(log) === "pending_sync";

/**
 * Sorts a day's meals by creation. An optimistic one is listed first until the server's response lists it last:
 * unsorted, it would jump then. Unsent meals come last, even if others are created on the server after them.
 */
export function inOrderLogged(mealLogs: readonly MealLog[] | null | undefined): MealLog[] {
  const logs = asArray(mealLogs).filter(Boolean);
  const inOrder = (some: MealLog[]) => some.sort((one, other) => createdAt(one) - createdAt(other));
  // Foods of one tap may have the same time. The list has the newest first, so it is reversed before sorting.
  const unsent = logs.filter(isUnsent).reverse();
  return [...inOrder(logs.filter((log) => !isUnsent(log))), ...inOrder(unsent)];
}

/** A day's food by slot, without unsent meals unless `withUnsent` is set. */
export function groupLogsIntoSoloSlots(
  mealLogs: readonly MealLog[] | null | undefined,
  language: string,
  t: Translate,
  { withUnsent = false } = {},
): SoloSlot[] {
  const logs = inOrderLogged(mealLogs).filter((log) => countsAsEaten(log) && (withUnsent || !isUnsent(log)));
  return SOLO_MEAL_SLOTS.map((slotKey) => {
    const foods = logs
      .filter((log) => soloSlotForMealLog(log) === slotKey)
      .flatMap((log) => foodsOfMealLog(log, language, t));
    return { slotKey, foods, totals: sumMacros(foods.map(({ macros }) => macros)) };
  });
}

const hasServing = (food: Food | null | undefined): food is Food => numberOrZero(food?.servingSize) > 0;

/**
 * The food of a row whose amount is to be changed. If the log has no food values (it is unsent, stored on this phone
 * only, or was logged as plain figures), they are calculated from the logged amount and its macros. The weight of a
 * piece then comes from the phone's copy of the food.
 */
export function foodToEdit({ name, logFood }: SoloSlotFood, kept?: Food): Food {
  const { food, foodId } = logFood;
  if (hasServing(food)) return food;
  const served = kept ?? { name, servingSize: 100 };
  const { scale } = scaleFoodMacros(served, logFood.quantity, logFood.unit);
  return { ...served, id: foodId ?? undefined, ...multiplyMacros(logFood, 1 / (scale || 1)) };
}

/** The units to choose from: pieces and weights together only if the weight of a piece is known. */
export function unitsToEdit({ logFood }: SoloSlotFood, kept?: Food): readonly AmountUnit[] {
  if (kept || hasServing(logFood.food)) return AMOUNT_UNITS;
  const isCounted = intendedAmount(logFood).unit === "pcs";
  return AMOUNT_UNITS.filter((unit) => (unit === "pcs") === isCounted);
}
