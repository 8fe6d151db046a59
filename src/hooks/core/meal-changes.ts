import { getFoodsByIds, renewFoodsAsync } from "@/data/device/food-cache";
import { isLocalStorageMode } from "@/data/device/storage-mode";
import type { RequestOptions } from "@/data/server/api";
import { library } from "@/data/server/endpoints/library";
import { nutrition } from "@/data/server/endpoints/nutrition";
import { toIsoDate } from "@/domain/dates";
import { numberOrZero, roundTo } from "@/domain/numbers";
import { isServedByCount, referenceServingGrams, scaleFoodMacros } from "@/domain/nutrition/food-amounts";
import type { Food, MealLog } from "@/domain/nutrition/records";
import { asArray, type Reply, unwrap } from "@/domain/replies";
import { now } from "@/platform/clock";
import type { NutritionLogRequest } from "../device/days";
import { isRecord, withNew, withSaved } from "./arrivals";
import type { CacheEditor } from "./changes";
import { changeCachedDay, changeCachedDays } from "./day-changes";
import type { Waiting } from "./outbox-row";

/** The day on which a meal counts: the one that its date names as written. */
export const dayOfMeal = ({ payload }: NutritionLogRequest): string =>
  String(payload?.date ?? "").slice(0, 10) || toIsoDate(new Date(now()));

/** The meal that shows until the server's has arrived. */
export function buildOptimisticMealLog(
  { payload = {} }: NutritionLogRequest,
  { id, createdAt }: Waiting,
): MealLog {
  const name = payload.mealName || "Meal";
  return {
    id,
    mealTiming: payload.mealTiming || "snack",
    notes: name,
    createdAt,
    status: "pending_sync",
    foods: [
      {
        id: `local-food-${id}`,
        foodId: payload.foodId ?? null,
        calories: numberOrZero(payload.calories),
        protein: numberOrZero(payload.protein),
        carbs: numberOrZero(payload.carbs),
        fat: numberOrZero(payload.fat),
        quantity: numberOrZero(payload.weight) || 100,
        unit: payload.unit || "g",
        food: { name },
      },
    ],
  };
}

/**
 * The food as the library serves it by now, where the phone knows a count: in "2 pieces" each has a weight that is only
 * assumed, and whoever has reviewed the food may have weighed them.
 */
async function servedNow({ payload }: NutritionLogRequest, options: RequestOptions): Promise<Food | null> {
  if (!payload?.foodId || isLocalStorageMode()) return null;
  const [known] = await getFoodsByIds([payload.foodId]).catch(() => []);
  if (!known || known.status === "private") return null;
  // An answer since the tap may have brought the weighed food already.
  if (!isServedByCount(known)) return known.wasCounted ? known : null;
  return unwrap(await library.food(payload.foodId, options).catch(() => null));
}

/** What was eaten of a food that has been weighed since holds what it held at the tap. */
function inWeighedGrams(request: NutritionLogRequest, food: Food | null): NutritionLogRequest {
  const perServing = numberOrZero(food?.calories);
  const eaten = numberOrZero(request.payload?.calories);
  if (perServing <= 0 || eaten <= 0 || isServedByCount(food)) return request;
  // What was chosen since they were weighed keeps its word: "2 pieces" holds as much already.
  const asked = scaleFoodMacros(food, request.payload?.weight, request.payload?.unit);
  if (Math.abs(asked.calories - eaten) < 1) return request;
  const weight = roundTo((eaten / perServing) * referenceServingGrams(food), 1);
  return { ...request, payload: { ...request.payload, weight, unit: "g" } };
}

export const renewAmount = { read: servedNow, form: inWeighedGrams };

/** The answer names the food as the library has it by now, which the phone's copy may not know yet. */
export async function sendMeal(
  request: NutritionLogRequest,
  options: RequestOptions,
): Promise<Reply<MealLog>> {
  const answer = await nutrition.log(request, options);
  const foods = asArray(unwrap(answer)?.foods).flatMap(({ food }) => food ?? []);
  renewFoodsAsync(foods.filter(({ servingSize }) => numberOrZero(servingSize) > 0));
  return answer;
}

/** Whether a logged meal is what a request asked for. */
export function isSameMeal(meal: MealLog, { payload = {} }: NutritionLogRequest): boolean {
  const food = meal.foods?.[0];
  const isSameAmount =
    (food?.unit ?? "g") === (payload.unit || "g") &&
    numberOrZero(food?.quantity) === (numberOrZero(payload.weight) || 100);
  // `inWeighedGrams` may have given it another amount on its way. Of one food the energy tells as much.
  const tellsByEnergy = Boolean(payload.foodId) && numberOrZero(payload.calories) > 0;
  return (
    (meal.mealTiming ?? "snack") === (payload.mealTiming || "snack") &&
    (payload.foodId ? food?.foodId === payload.foodId : meal.notes === payload.mealName) &&
    (isSameAmount || tellsByEnergy) &&
    Math.abs(numberOrZero(food?.calories) - numberOrZero(payload.calories)) < 1
  );
}

const inMealsOf = (cache: CacheEditor, day: string, change: (meals: MealLog[]) => MealLog[]) =>
  changeCachedDay(cache, day, (log) => ({ ...log, mealLogs: change(log.mealLogs ?? []) }));

/** Puts a new meal at the head of its day, unless the day that was read already holds it. */
export function showMeal(cache: CacheEditor, request: NutritionLogRequest, entry: Waiting): void {
  const shown = buildOptimisticMealLog(request, entry);
  inMealsOf(cache, dayOfMeal(request), (meals) =>
    withNew(meals, shown, entry, (meal) => isSameMeal(meal, request)),
  );
}

export const replaceMeal = (
  cache: CacheEditor,
  request: NutritionLogRequest,
  { id }: Waiting,
  saved: MealLog | null,
): void => {
  inMealsOf(cache, dayOfMeal(request), (meals) => withSaved(meals, id, saved));
};

/** A deleted meal leaves every cached day. */
export const hideMeal = (cache: CacheEditor, id: string): void =>
  changeCachedDays(cache, (log) => ({
    ...log,
    mealLogs: log.mealLogs?.filter((meal) => !isRecord(id)(meal)),
  }));
