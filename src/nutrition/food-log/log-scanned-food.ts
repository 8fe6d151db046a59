import { getLocalDataOwner } from "@/data/device/data-owner";
import { isBrowserOffline, isLostConnection, isUnauthorizedError } from "@/data/device/failure-kinds";
import { getFoodsByIds, rememberRecentFood } from "@/data/device/food-cache";
import { waitAtMost } from "@/data/server/exchange";
import { numberOrZero, roundTo } from "@/domain/numbers";
import { multiplyMacros, referenceServingGrams } from "@/domain/nutrition/food-amounts";
import { nutritionPerHundredGrams } from "@/domain/nutrition/food-log";
import type { Food, FoodScanItem } from "@/domain/nutrition/records";
import type { EatenFood } from "@/hooks/nutrition/eaten-meals";

/** Nobody who logs a meal waits any longer for one of its foods to join the library. */
const LONGEST_WAIT_MS = 5000;

/** How far a food of an analysed meal has come. Another try goes on from there. */
export interface ScannedFoodProgress {
  /** Its id in the library; null where nobody has answered when it was to join that. */
  foodId?: string | null;
  /** What its log was answered with: it is a meal by now. */
  answer?: unknown;
  failure?: unknown;
}

interface ScannedFoodLog {
  /** The food's id, if an earlier try has put it into the library. */
  madeId?: string | null;
  mealTiming: string;
  createFood: (food: Food) => Promise<Food | null>;
  findPlanned: (foodId: string) => string | null;
  /** Stores the meal at once, and sends it when it is whole. */
  log: (meal: EatenFood, whole?: Promise<EatenFood>) => Promise<unknown>;
}

const scannedFood = ({ nutrition, quantityGrams }: FoodScanItem) => ({
  ...nutritionPerHundredGrams(nutrition, quantityGrams),
  servingSize: 100,
  servingUnit: "g",
});

/** The same for a serving as the library names it: a piece weighs that, not 100 g. */
function servedFood(item: FoodScanItem) {
  const { matchedFood } = item;
  const inHundredGrams = scannedFood(item);
  if (numberOrZero(matchedFood?.servingSize) <= 0) return inHundredGrams;
  return {
    ...multiplyMacros(inHundredGrams, referenceServingGrams(matchedFood) / 100),
    servingSize: matchedFood?.servingSize,
    servingUnit: matchedFood?.servingUnit,
  };
}

/** Puts a food into the library. Where nobody answers, it is logged by its own name and values. */
async function newFoodId(
  item: FoodScanItem,
  createFood: (food: Food) => Promise<Food | null>,
): Promise<string | null> {
  const { name, category } = item;
  const food = { name: { en: name }, ...scannedFood(item), ...(category && { category }) };
  try {
    const made = await waitAtMost(LONGEST_WAIT_MS, createFood(food));
    return made?.id ?? null;
  } catch (error) {
    // Whoever was signed out meanwhile has eaten it all the same.
    if (isLostConnection(error) || isUnauthorizedError(error)) return null;
    throw error;
  }
}

/** Puts a food at the head of the recent ones. What the scan says of it is kept only if nothing better is known. */
async function rememberScanned(item: FoodScanItem, id: string): Promise<void> {
  // One that isn't the library's yet has been put there just now, and waits for its review.
  const origin = item.matchedFood ?? { status: "pending", createdById: getLocalDataOwner() };
  const [known] = await getFoodsByIds([id]);
  const { calories, protein, carbs, fat, ...serving } = servedFood(item);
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
 * Makes a meal of one food of an analysed meal, and answers how far it came. It is on its way to the device before this
 * returns: nothing comes before that, since the app may be closed at once.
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
  const join = async () => {
    foodId = await newFoodId(item, createFood);
    remember();
    return meal();
  };
  // Nobody waits for an answer that can't come.
  const joining = foodId || isBrowserOffline() ? undefined : join();
  try {
    const logging = log(meal(), joining);
    remember();
    const answer = await logging;
    return { foodId, answer };
  } catch (failure) {
    // Another try needs to know whether the library has it.
    await joining?.catch(() => undefined);
    return { foodId, failure };
  }
}
