import type { Translate } from "@/i18n/translate";
import { asArray, type Reply } from "../replies";
import { countsAsEaten, sumMacros } from "./macros";
import {
  isSameSlot,
  isSnackSlot,
  MEAL_SLOT_KEYS,
  MEAL_TIMING_BY_KEY,
  type MealSlotKey,
  resolveMealSlotKey,
} from "./meal-slots";
import { dayTypeFromIso, inferPlanMealKey, ownNameOf, planFoodMacros } from "./plan-meals";
import { type PlanFoodStatus, planFoodStatuses } from "./plan-ticks";
import { mealsForDay } from "./plan-week";
import type { AdherenceDay, Macros, MealLog, PlanMeal, PlanMealFood } from "./records";
import { foodsOfMealLog, inOrderLogged, type SoloSlotFood } from "./solo-slots";

export interface PlannedFoodStatus extends PlanFoodStatus {
  foodRow: PlanMealFood;
}

/** A planned meal of a day with its status. */
export interface PlannedMealEntry {
  id: string;
  meal: PlanMeal;
  mealKey: MealSlotKey;
  /** The slot's own clock time, whatever time the meal was given. */
  slotTime: string;
  slotMinutes: number;
  foodRows: PlanMealFood[];
  foodStatuses: PlannedFoodStatus[];
  totals: Macros;
  itemCount: number;
  eatenCount: number;
  /** Every food was eaten; a skipped one leaves the meal open. */
  isEaten: boolean;
  /** Not in the plan, but something was eaten in this slot. */
  isUnplanned: boolean;
}

/** Minutes after midnight of "08:30"; an invalid part counts as 0. */
export function minutesOfClock(clock: string): number {
  const [hours = 0, minutes = 0] = clock.split(":").map((part) => Number(part) || 0);
  return hours * 60 + minutes;
}

export const minutesOfDay = (time: Date): number => time.getHours() * 60 + time.getMinutes();

export interface PlannedDay {
  meals: readonly PlanMeal[] | null | undefined;
  isoDate: string;
  adherenceRow: Reply<AdherenceDay>;
  mealLogs: readonly MealLog[] | null | undefined;
  /** Includes planned meals without food, and unplanned ones in which something was eaten. */
  includeEmptyMeals?: boolean;
  /** The meal on screen. An unplanned one then stays, even if its last food is deleted. */
  openMealId?: string;
}

function mealInSlot(meal: PlanMeal) {
  const mealKey = inferPlanMealKey(meal);
  const slotTime = MEAL_TIMING_BY_KEY[mealKey];
  const foodRows = asArray(meal.foods).filter(Boolean);
  return { meal, mealKey, slotTime, slotMinutes: minutesOfClock(slotTime), foodRows };
}

const bySlotTime = (one: { slotMinutes: number }, other: { slotMinutes: number }) =>
  one.slotMinutes - other.slotMinutes;

function entryOf(
  place: ReturnType<typeof mealInSlot>,
  foodStatuses: PlannedFoodStatus[],
  isUnplanned = false,
): PlannedMealEntry {
  const { meal, mealKey, slotTime, foodRows } = place;
  const eatenCount = foodStatuses.filter(({ status }) => status === "accepted").length;
  return {
    ...place,
    id: meal.id || `${mealKey}-${slotTime}`,
    foodStatuses,
    totals: sumMacros(foodRows.map(planFoodMacros)),
    itemCount: foodRows.length,
    eatenCount,
    isEaten: foodRows.length > 0 && eatenCount === foodRows.length,
    isUnplanned,
  };
}

/** The meals planned for a day by the time of their slots. */
export function plannedMealEntries({
  meals,
  isoDate,
  adherenceRow,
  mealLogs,
  includeEmptyMeals = false,
  openMealId,
}: PlannedDay): PlannedMealEntry[] {
  const planned = mealsForDay(asArray(meals).filter(Boolean), dayTypeFromIso(isoDate))
    .map(mealInSlot)
    .filter(({ foodRows }) => includeEmptyMeals || foodRows.length > 0)
    .sort(bySlotTime);
  const foods = planned.flatMap(({ mealKey, foodRows }) => foodRows.map((foodRow) => ({ foodRow, mealKey })));
  const statuses = planFoodStatuses(foods, adherenceRow, mealLogs).values();
  const entries = planned.map((place) =>
    entryOf(
      place,
      place.foodRows.map((foodRow) => ({ foodRow, ...(statuses.next().value as PlanFoodStatus) })),
    ),
  );
  return includeEmptyMeals
    ? [...entries, ...unplannedMeals(entries, mealLogs, openMealId)].sort(bySlotTime)
    : entries;
}

/** Logs that count as eaten, but tick off no planned food. */
export function logsBesidePlan(
  entries: readonly PlannedMealEntry[],
  mealLogs: readonly MealLog[] | null | undefined,
): MealLog[] {
  const ticking = new Set(
    entries
      .flatMap(({ foodStatuses }) => foodStatuses)
      .map(({ status, mealLogId }) => (status === "accepted" ? mealLogId : null)),
  );
  return inOrderLogged(mealLogs).filter((log) => countsAsEaten(log) && !(log.id && ticking.has(log.id)));
}

/** A snack with a name of its own, like "Pre-workout", doesn't take other snacks. */
const isClosed = ({ meal, mealKey }: PlannedMealEntry): boolean =>
  isSnackSlot(mealKey) && ownNameOf(meal) !== undefined;

/** The meal to which food is added from this entry. */
export const mealToAddTo = (entry: PlannedMealEntry): PlanMeal =>
  isClosed(entry) ? { mealTiming: "snack" } : entry.meal;

/** Whether unplanned food that was logged into a slot is shown in this meal. */
const takes = (entry: PlannedMealEntry, slot: MealSlotKey): boolean =>
  isSameSlot(entry.mealKey, slot) && !isClosed(entry);

/** The slots in which something was eaten, but which the plan lacks; all snacks are one. */
function unplannedMeals(
  entries: readonly PlannedMealEntry[],
  mealLogs: PlannedDay["mealLogs"],
  openMealId: string | undefined,
): PlannedMealEntry[] {
  const eaten = logsBesidePlan(entries, mealLogs)
    .filter(({ foods }) => asArray(foods).length > 0)
    .map(resolveMealSlotKey);
  return MEAL_SLOT_KEYS.filter((slot) => slot === "snack" || !isSnackSlot(slot))
    .filter((slot) => !entries.some((entry) => takes(entry, slot)))
    .map((slot) => ({ slot, id: `unplanned-${slot}` }))
    .filter(({ slot, id }) => id === openMealId || eaten.some((one) => isSameSlot(one, slot)))
    .map(({ slot, id }) => entryOf(mealInSlot({ id, mealTiming: slot }), [], true));
}

/** The unplanned food shown in a meal. */
export const extraLoggedFoodsForEntry = (
  entry: PlannedMealEntry,
  {
    entries,
    mealLogs,
  }: { entries: readonly PlannedMealEntry[]; mealLogs: readonly MealLog[] | null | undefined },
  language: string,
  t: Translate,
): SoloSlotFood[] =>
  logsBesidePlan(entries, mealLogs)
    .filter((log) => takes(entry, resolveMealSlotKey(log)))
    .flatMap((log) => foodsOfMealLog(log, language, t));
