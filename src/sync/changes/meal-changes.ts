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
import type { CacheEditor } from "../cache/optimistic-updates";
import type { NutritionLogRequest } from "../on-device/days";
import { changeCachedDay, changeCachedDays } from "./day-changes";
import type { QueuedEntry } from "./outbox-row";
import { isRecord, withOptimistic, withServerRecord } from "./record-ids";

/** The day of a meal: its date as written, in no time zone. */
export const dayOfMeal = ({ payload }: NutritionLogRequest): string =>
  String(payload?.date ?? "").slice(0, 10) || toIsoDate(new Date(now()));

/** The optimistic placeholder until the server's meal has arrived. */
export function buildOptimisticMealLog(
  { payload = {} }: NutritionLogRequest,
  { id, createdAt }: QueuedEntry,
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
 * The library's current food, if the phone knows it only by count: in "2 pieces" the weight of each is assumed, and a
 * reviewer may have corrected it since.
 */
async function servedNow({ payload }: NutritionLogRequest, options: RequestOptions): Promise<Food | null> {
  if (!payload?.foodId || isLocalStorageMode()) return null;
  const [known] = await getFoodsByIds([payload.foodId]).catch(() => []);
  if (!known || known.status === "private") return null;
  // An answer since the tap may have brought the weighed food already.
  if (!isServedByCount(known)) return known.wasCounted ? known : null;
  return unwrap(await library.food(payload.foodId, options).catch(() => null));
}

/** If the food was weighed since, converts the amount so that the calories stay as logged. */
function inWeighedGrams(request: NutritionLogRequest, food: Food | null): NutritionLogRequest {
  const perServing = numberOrZero(food?.calories);
  const eaten = numberOrZero(request.payload?.calories);
  if (perServing <= 0 || eaten <= 0 || isServedByCount(food)) return request;
  // Chosen after the weighing, "2 pieces" already has the right calories.
  const asked = scaleFoodMacros(food, request.payload?.weight, request.payload?.unit);
  if (Math.abs(asked.calories - eaten) < 1) return request;
  const weight = roundTo((eaten / perServing) * referenceServingGrams(food), 1);
  return { ...request, payload: { ...request.payload, weight, unit: "g" } };
}

export const renewAmount = { read: servedNow, form: inWeighedGrams };

/** The response contains the library's current food, which updates the phone's copy. */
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
  // `inWeighedGrams` may have changed the amount. For the same food, equal calories are as good.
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

/** Prepends a new meal to its day, unless the fetched day already has it. */
export function showMeal(cache: CacheEditor, request: NutritionLogRequest, entry: QueuedEntry): void {
  const shown = buildOptimisticMealLog(request, entry);
  inMealsOf(cache, dayOfMeal(request), (meals) =>
    withOptimistic(meals, shown, entry, (meal) => isSameMeal(meal, request)),
  );
}

export const replaceMeal = (
  cache: CacheEditor,
  request: NutritionLogRequest,
  { id }: QueuedEntry,
  saved: MealLog | null,
): void => {
  inMealsOf(cache, dayOfMeal(request), (meals) => withServerRecord(meals, id, saved));
};

/** Removes a deleted meal from every cached day. */
export const hideMeal = (cache: CacheEditor, id: string): void =>
  changeCachedDays(cache, (log) => ({
    ...log,
    mealLogs: log.mealLogs?.filter((meal) => !isRecord(id)(meal)),
  }));
