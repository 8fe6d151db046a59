import { getLocalDataOwner } from "@/data/device/data-owner";
import { isBrowserOffline, isLostConnection, isUnauthorizedError } from "@/data/device/failure-kinds";
import { getFoodsByIds, rememberRecentFood } from "@/data/device/food-cache";
import { withTimeout } from "@/data/server/exchange";
import { numberOrZero, roundTo } from "@/domain/numbers";
import { multiplyMacros, referenceServingGrams } from "@/domain/nutrition/food-amounts";
import { nutritionPerHundredGrams } from "@/domain/nutrition/food-log";
import type { Food, FoodScanItem } from "@/domain/nutrition/records";
import type { EatenFood } from "@/hooks/nutrition/eaten-meals";

/** Timeout for adding a food to the library while a meal is logged. */
const ADD_TIMEOUT_MS = 5000;

/** The progress of logging one food of an analysed meal, from which a retry continues. */
export interface ScannedFoodProgress {
  /** The food's id in the library; null if it couldn't be added there, for lack of a connection or a session. */
  foodId?: string | null;
  /** The response to its log. If set, the food has been logged. */
  answer?: unknown;
  failure?: unknown;
}

interface ScannedFoodLog {
  /** The food's id, if an earlier try has put it into the library. */
  madeId?: string | null;
  mealTiming: string;
  createFood: (food: Food) => Promise<Food | null>;
  findPlanned: (foodId: string) => string | null;
  /** Stores the meal at once, and sends it when `whole` has resolved. */
  log: (meal: EatenFood, whole?: Promise<EatenFood>) => Promise<unknown>;
}

const valuesPerHundredGrams = ({ nutrition, quantityGrams }: FoodScanItem) => ({
  ...nutritionPerHundredGrams(nutrition, quantityGrams),
  servingSize: 100,
  servingUnit: "g",
});

/** The same for one serving of the matched food instead of 100 g. */
function valuesPerServing(item: FoodScanItem) {
  const { matchedFood } = item;
  const perHundredGrams = valuesPerHundredGrams(item);
  if (numberOrZero(matchedFood?.servingSize) <= 0) return perHundredGrams;
  return {
    ...multiplyMacros(perHundredGrams, referenceServingGrams(matchedFood) / 100),
    servingSize: matchedFood?.servingSize,
    servingUnit: matchedFood?.servingUnit,
  };
}

/** Adds a food to the library. Null without a connection or session: it is then logged by name and values only. */
async function newFoodId(
  item: FoodScanItem,
  createFood: (food: Food) => Promise<Food | null>,
): Promise<string | null> {
  const { name, category } = item;
  const food = { name: { en: name }, ...valuesPerHundredGrams(item), ...(category && { category }) };
  try {
    const created = await withTimeout(ADD_TIMEOUT_MS, createFood(food));
    return created?.id ?? null;
  } catch (error) {
    // The meal is logged all the same, even if the session has expired.
    if (isLostConnection(error) || isUnauthorizedError(error)) return null;
    throw error;
  }
}

/** Adds a food to the recent ones. The scan's values are stored only if the food isn't known already. */
async function rememberScanned(item: FoodScanItem, id: string): Promise<void> {
  // Without a match, the food was just added to the library and is pending review.
  const origin = item.matchedFood ?? { status: "pending", createdById: getLocalDataOwner() };
  const [known] = await getFoodsByIds([id]);
  const { calories, protein, carbs, fat, ...serving } = valuesPerServing(item);
  await rememberRecentFood(
    known ?? {
      name: { en: item.name },
      ...origin,
      id,
      calories: roundTo(calories, 1),
      protein: roundTo(protein, 1),
      carbs: roundTo(carbs, 1),
      fat: roundTo(fat, 1),
      ...serving,
    },
  );
}

/**
 * Logs one food of an analysed meal and returns its progress. Storing it on the device starts before anything is
 * awaited, since the app may be closed at once.
 */
export async function logScannedFood(
  item: FoodScanItem,
  { madeId, mealTiming, createFood, findPlanned, log }: ScannedFoodLog,
): Promise<ScannedFoodProgress> {
  let foodId = item.matchedFood?.id ?? madeId;
  const meal = (): EatenFood => {
    const ticks = foodId ? findPlanned(foodId) : null;
    const payload = {
      ...(foodId && { foodId }),
      mealName: item.name ?? undefined,
      ...multiplyMacros(item.nutrition, 1),
      weight: item.quantityGrams,
      unit: "g",
      mealTiming,
      ...(ticks && { planMealFoodId: ticks }),
    };
    return { payload, ticks };
  };
  const remember = () => {
    if (foodId) void rememberScanned(item, foodId).catch(() => undefined);
  };
  const addToLibrary = async () => {
    foodId = await newFoodId(item, createFood);
    remember();
    return meal();
  };
  // Offline there would be no response to wait for.
  const adding = foodId || isBrowserOffline() ? undefined : addToLibrary();
  try {
    const logging = log(meal(), adding);
    remember();
    const answer = await logging;
    return { foodId, answer };
  } catch (failure) {
    // A retry needs the food's id, in case it was added to the library.
    await adding?.catch(() => undefined);
    return { foodId, failure };
  }
}
