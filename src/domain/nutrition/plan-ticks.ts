import { asArray, type Reply } from "../replies";
import { intendedAmount } from "./food-amounts";
import { countsAsEaten } from "./macros";
import { isSnackSlot, type MealSlotKey } from "./meal-slots";
import { adherenceRecordByPlanFoodId, resolvePlanFoodAmount } from "./plan-meals";
import type { AdherenceDay, AdherenceRecord, LoggedFood, MealLog, PlanMealFood } from "./records";

type Maybe<T> = T | null | undefined;

export interface PlanFoodStatus {
  status: "accepted" | "skipped" | "pending";
  /** The meal log that ticks the food off … */
  mealLogId: string | null;
  /** … and the food in it that does, if that log is known. */
  logFood?: LoggedFood | null;
}

/** A planned food in the slot of its meal. */
export interface PlannedFood {
  foodRow: PlanMealFood;
  mealKey: MealSlotKey;
}

/** A planned food while it is matched with a logged one. */
interface Match extends PlannedFood {
  record: AdherenceRecord | undefined;
  isTicked: boolean;
  logged: LoggedItem | null;
}

/** A logged food that isn't matched with a planned one yet. */
interface LoggedItem {
  log: MealLog;
  food: LoggedFood;
}

const slotOf = (log: MealLog) => String(log.mealTiming ?? "").toLowerCase();

const isSameFood = ({ foodRow }: PlannedFood, { food }: LoggedItem): boolean => {
  const foodId = foodRow?.foodId || foodRow?.food?.id;
  return !foodId || food?.foodId === foodId;
};

const NEARLY_THE_SAME = 1.5;

function isAsPlanned(planned: PlannedFood, logged: LoggedItem): boolean {
  if (!isSameFood(planned, logged)) return false;
  const amount = resolvePlanFoodAmount(planned.foodRow);
  const { quantity, unit } = intendedAmount(logged.food, logged.food?.food ?? planned.foodRow?.food);
  return unit === amount.unit && Math.abs(quantity - amount.quantity) < NEARLY_THE_SAME;
}

const isInSlot = ({ mealKey }: PlannedFood, { log }: LoggedItem) => slotOf(log) === mealKey;

// Any snack slot of the log fits any snack slot of the plan.
const isSnackToo = ({ mealKey }: PlannedFood, { log }: LoggedItem) =>
  isSnackSlot(mealKey) && isSnackSlot(slotOf(log));

/**
 * The status of each food planned for a day: eaten, skipped or open. A logged food ticks off one planned food: the one
 * whose record has the log's id, else one that was ticked off by an unknown or deleted log, else the first open one.
 */
export function planFoodStatuses(
  planned: readonly PlannedFood[],
  adherenceRow: Reply<AdherenceDay>,
  mealLogs: Maybe<readonly MealLog[]>,
): PlanFoodStatus[] {
  const logs = asArray(mealLogs).filter(Boolean);
  const unmatched = logs
    .filter(countsAsEaten)
    .flatMap((log) => asArray(log.foods).map((food) => ({ log, food })));
  const records = adherenceRecordByPlanFoodId(adherenceRow);
  const matches = planned.map((one): Match => {
    const record = one.foodRow?.id ? records.get(one.foodRow.id) : undefined;
    // A meal that the coach has rejected doesn't count as eaten, even if it was ticked off before.
    const wasRejected = logs.some((log) => log.id === record?.mealLogId && !countsAsEaten(log));
    return { ...one, record, isTicked: record?.status === "accepted" && !wasRejected, logged: null };
  });

  const assign = (
    isWanted: (match: Match) => boolean,
    fits: (match: Match, logged: LoggedItem) => boolean,
  ) => {
    for (const match of matches) {
      if (match.logged || match.record?.status === "skipped" || !isWanted(match)) continue;
      const index = unmatched.findIndex((logged) => fits(match, logged));
      match.logged = unmatched.splice(index, index < 0 ? 0 : 1)[0] ?? null;
    }
  };
  const isTicked = ({ isTicked }: Match) => isTicked;
  const hasLogId = ({ record }: Match, { log }: LoggedItem) =>
    Boolean(log.id) && log.id === record?.mealLogId;
  assign(isTicked, (match, logged) => hasLogId(match, logged) && isAsPlanned(match, logged));
  assign(isTicked, (match, logged) => hasLogId(match, logged) && isSameFood(match, logged));
  assign(isTicked, hasLogId);
  for (const isInMeal of [isInSlot, isSnackToo]) {
    const fits = (match: Match, logged: LoggedItem) => isInMeal(match, logged) && isAsPlanned(match, logged);
    assign(isTicked, fits);
    assign((match) => !match.isTicked, fits);
  }

  return matches.map(({ record, isTicked, logged }) => {
    if (record?.status === "skipped") return { status: "skipped", mealLogId: record.mealLogId ?? null };
    const found = logged?.log.id ?? null;
    return {
      status: isTicked || logged ? "accepted" : "pending",
      mealLogId: found ?? (isTicked ? (record?.mealLogId ?? null) : null),
      logFood: logged?.food ?? null,
    };
  });
}

interface DayOfFood extends PlannedFood {
  adherenceRow: Reply<AdherenceDay>;
  mealLogs: Maybe<readonly MealLog[]>;
}

// Ready for use: no screen needs it yet.
/** The status of a single food. Without the other planned foods, it may match a log that belongs to one of them. */
export function planFoodDayStatus({ adherenceRow, mealLogs, ...planned }: DayOfFood): PlanFoodStatus {
  const [found] = planFoodStatuses([planned], adherenceRow, mealLogs);
  return { status: found?.status ?? "pending", mealLogId: found?.mealLogId ?? null };
}

// Ready for use: no screen needs it yet.
/** The meal log in which a planned food was eaten, whatever was ticked off. */
export function findMealLogForPlanFood(
  mealLogs: Maybe<readonly MealLog[]>,
  foodRow: Maybe<PlanMealFood>,
  mealKey: MealSlotKey,
): MealLog | null {
  const [found] = foodRow ? planFoodStatuses([{ foodRow, mealKey }], null, mealLogs) : [];
  const food = found?.logFood;
  return (food && asArray(mealLogs).find((log) => asArray(log?.foods).includes(food))) ?? null;
}
