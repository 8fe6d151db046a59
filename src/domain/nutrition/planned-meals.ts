import type { Translate } from "@/i18n/translate";
import { asArray, type Reply } from "../replies";
import { countsAsEaten, sumMacros } from "./macros";
import { isSnackSlot, MEAL_TIMING_BY_KEY, type MealSlotKey } from "./meal-slots";
import { dayTypeFromIso, inferPlanMealKey, planFoodMacros } from "./plan-meals";
import { type PlanFoodStatus, planFoodStatuses } from "./plan-ticks";
import { mealsForDay } from "./plan-week";
import type { AdherenceDay, Macros, MealLog, PlanMeal, PlanMealFood } from "./records";
import { foodsOfMealLog, inOrderLogged, type SoloSlotFood } from "./solo-slots";

export interface PlannedFoodStatus extends PlanFoodStatus {
  foodRow: PlanMealFood;
}

/** A planned meal on a day, with what became of it. */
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
}

/** Minutes after midnight of "08:30"; a part that says nothing counts as 0. */
export function minutesOfClock(clock: string): number {
  const [hours = 0, minutes = 0] = clock.split(":").map((part) => Number(part) || 0);
  return hours * 60 + minutes;
}

export const minutesOfDay = (time: Date): number => time.getHours() * 60 + time.getMinutes();

interface PlannedDay {
  meals: readonly PlanMeal[] | null | undefined;
  isoDate: string;
  adherenceRow: Reply<AdherenceDay>;
  mealLogs: readonly MealLog[] | null | undefined;
  includeEmptyMeals?: boolean;
}

/** The meals planned for a day by the time of their slots. */
export function plannedMealEntries({
  meals,
  isoDate,
  adherenceRow,
  mealLogs,
  includeEmptyMeals = false,
}: PlannedDay): PlannedMealEntry[] {
  const planned = mealsForDay(asArray(meals).filter(Boolean), dayTypeFromIso(isoDate))
    .map((meal) => {
      const mealKey = inferPlanMealKey(meal);
      const slotTime = MEAL_TIMING_BY_KEY[mealKey];
      const foodRows = asArray(meal.foods).filter(Boolean);
      return { meal, mealKey, slotTime, slotMinutes: minutesOfClock(slotTime), foodRows };
    })
    .filter(({ foodRows }) => includeEmptyMeals || foodRows.length > 0)
    .sort((one, other) => one.slotMinutes - other.slotMinutes);
  const foods = planned.flatMap(({ mealKey, foodRows }) => foodRows.map((foodRow) => ({ foodRow, mealKey })));
  const statuses = planFoodStatuses(foods, adherenceRow, mealLogs).values();
  return planned.map((entry) => {
    const { meal, mealKey, slotTime, foodRows } = entry;
    const foodStatuses = foodRows.map((foodRow) => ({
      foodRow,
      ...(statuses.next().value as PlanFoodStatus),
    }));
    const eatenCount = foodStatuses.filter(({ status }) => status === "accepted").length;
    return {
      ...entry,
      id: meal.id || `${mealKey}-${slotTime}`,
      foodStatuses,
      totals: sumMacros(foodRows.map(planFoodMacros)),
      itemCount: foodRows.length,
      eatenCount,
      isEaten: foodRows.length > 0 && eatenCount === foodRows.length,
    };
  });
}

/** The logs that tick planned foods off. */
const tickingLogsOf = (entries: readonly PlannedMealEntry[]): Set<string | null> =>
  new Set(
    entries
      .flatMap(({ foodStatuses }) => foodStatuses)
      .map(({ status, mealLogId }) => (status === "accepted" ? mealLogId : null)),
  );

/** What was logged into a meal's slot beside the plan. All snacks of a day are one slot. */
export function extraLoggedFoodsForEntry(
  { mealKey }: PlannedMealEntry,
  {
    entries,
    mealLogs,
  }: { entries: readonly PlannedMealEntry[]; mealLogs: readonly MealLog[] | null | undefined },
  language: string,
  t: Translate,
): SoloSlotFood[] {
  const ticking = tickingLogsOf(entries);
  const isInSlot = (slot: string) => slot === mealKey || (isSnackSlot(slot) && isSnackSlot(mealKey));
  return inOrderLogged(mealLogs)
    .filter((log) => countsAsEaten(log) && isInSlot(String(log.mealTiming ?? "").toLowerCase()))
    .filter(({ id }) => !id || !ticking.has(id))
    .flatMap((log) => foodsOfMealLog(log, language, t));
}
