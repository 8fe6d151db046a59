import { editTime } from "@/data/device/edit-times";
import { getRecord, listEntries, listRecords, newLocalId, putRecord } from "@/data/device/records";
import { serially } from "@/data/serially";
import type { AllFields } from "@/domain/all-fields";
import { toIsoDate } from "@/domain/dates";
import { withDayUpdate } from "@/domain/day/day-notes";
import type { DailyLog, DailyLogUpsert } from "@/domain/day/records";
import { numberOrZero } from "@/domain/numbers";
import type { LoggedFood, MealLog } from "@/domain/nutrition/records";
import { isoNow, now } from "@/platform/clock";
import { envelope } from "./envelope";
import { newestFirst } from "./lists";

/** The day that a date names: its first ten characters as written, whatever the zone. */
export function dateKey(value: unknown): string {
  if (value === null || value === undefined || value === "") return toIsoDate(new Date(now()));
  const text = String(value);
  if (/^\d{4}-\d{2}-\d{2}/.test(text)) return text.slice(0, 10);
  const date = new Date(value as string | number | Date);
  return toIsoDate(Number.isNaN(date.getTime()) ? new Date(now()) : date);
}

const emptyDay = (day: string): DailyLog & { trainerNote: null } => ({
  id: `local-dailyLog-${day}`,
  logDate: `${day}T00:00:00.000Z`,
  trainerNote: null,
  lifestyleMetrics: null,
  mealLogs: [],
  local: true,
});

const readDay = async (day: string): Promise<DailyLog> =>
  (await getRecord<DailyLog>("dailyLog", day)) ?? emptyDay(day);

/** Reads, changes and writes a day under a mutex. */
const changeDay = (day: string, change: (log: DailyLog) => DailyLog): Promise<DailyLog> =>
  serially(`dailyLog ${day}`, async () =>
    putRecord("dailyLog", day, {
      ...change(await readDay(day)),
      logDate: `${day}T00:00:00.000Z`,
    }),
  );

/**
 * These fields are merged when two phones have the same day. The others are taken from the day that was changed last.
 */
const JOINS_ANY_DAY = ["drinkLog", "drinks", "waterLiters", "coffeeCups", "activityLog"];
const SAYS_WHICH = ["date", "idempotencyKey"];

const changesFigures = (update: DailyLogUpsert): boolean =>
  Object.keys(update).some((field) => ![...JOINS_ANY_DAY, ...SAYS_WHICH].includes(field));

export const getDailyLog = async (params?: { date?: unknown } | null) =>
  envelope(await readDay(dateKey(params?.date)));

export async function getDailyHistory(params?: { days?: unknown; take?: unknown } | null) {
  const logs = (await listRecords<DailyLog>("dailyLog")).sort(newestFirst("logDate"));
  return envelope(logs.slice(0, Number(params?.days) || Number(params?.take) || 30));
}

export async function upsertDailyLog(update: DailyLogUpsert) {
  const log = await changeDay(dateKey(update.date), (old) => ({
    ...old,
    lifestyleMetrics: withDayUpdate(old.lifestyleMetrics, update),
    ...(changesFigures(update) && { updatedAt: editTime(old) }),
  }));
  return envelope(log);
}

export interface NutritionLogRequest {
  type: string;
  payload?: Record<string, unknown> & {
    date?: string;
    mealName?: string;
    mealTiming?: string;
    foodId?: string | null;
    weight?: unknown;
    unit?: string;
  };
}

function mealLogFrom({ type, payload = {} }: NutritionLogRequest): AllFields<MealLog, "loggedAt"> {
  const isDrink = type === "DRINK_ADDED";
  const food: AllFields<LoggedFood, "notes"> = {
    id: newLocalId("mealLogFood"),
    foodId: payload.foodId ?? null,
    food: (payload.food as LoggedFood["food"]) ?? null,
    calories: numberOrZero(payload.calories),
    protein: isDrink ? 0 : numberOrZero(payload.protein),
    carbs: numberOrZero(payload.carbs),
    fat: isDrink ? 0 : numberOrZero(payload.fat),
    quantity: isDrink ? numberOrZero(payload.ml) || 250 : numberOrZero(payload.weight) || 100,
    unit: isDrink ? "ml" : payload.unit || "g",
  };
  return {
    id: newLocalId("mealLog"),
    mealTiming: isDrink ? "drink" : payload.mealTiming || "snack",
    notes: isDrink ? String(payload.drinkName || "Drink") : payload.mealName || "Unnamed Meal",
    status: "approved",
    createdAt: isoNow(),
    local: true,
    foods: [food],
  };
}

export async function logNutrition(request: NutritionLogRequest) {
  const { type, payload = {} } = request;
  const day = dateKey(payload.date || payload.timestamp);
  if (type === "WATER_ADDED") {
    const added = (numberOrZero(payload.count) || 1) * 0.25;
    await changeDay(day, (log) => {
      const waterLiters = numberOrZero(log.lifestyleMetrics?.waterLiters) + added;
      return { ...log, lifestyleMetrics: { ...log.lifestyleMetrics, waterLiters } };
    });
    return envelope({ success: true });
  }
  if (type !== "MEAL_COMPLETED" && type !== "DRINK_ADDED") throw new Error(`Invalid log type: ${type}`);
  const meal = mealLogFrom(request);
  await changeDay(day, (log) => ({ ...log, mealLogs: [...(log.mealLogs ?? []), meal] }));
  return envelope(meal);
}

export async function deleteMealLog(id: string) {
  const holds = (log: DailyLog) => Boolean(log.mealLogs?.some((meal) => meal.id === id));
  const found = (await listEntries<DailyLog>("dailyLog")).find(([, log]) => holds(log));
  if (found)
    await changeDay(found[0], (log) => ({
      ...log,
      mealLogs: log.mealLogs?.filter((meal) => meal.id !== id),
    }));
  return envelope({ id });
}
