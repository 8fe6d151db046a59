import { editTime } from "@/data/device/edit-times";
import {
  getRecord,
  listEntries,
  listRecords,
  newLocalId,
  putRecord,
  removeRecord,
} from "@/data/device/records";
import type { AllFields } from "@/domain/all-fields";
import { toIsoDate } from "@/domain/dates";
import { withDayUpdate } from "@/domain/day/day-notes";
import { buildMusculatureStatus } from "@/domain/day/muscle-groups";
import type { DailyLog, DailyLogUpsert, Measurement } from "@/domain/day/records";
import { mergeMeasurementsByDay, newestMeasurementsFirst } from "@/domain/health/measurement-days";
import { numberOrZero } from "@/domain/numbers";
import type { LoggedFood, MealLog } from "@/domain/nutrition/records";
import { latestWorkouts } from "@/domain/training/exercise-history";
import type { WorkoutLog } from "@/domain/training/records";
import { musclesWorkedIn } from "@/domain/training/session-muscles";
import { hasValue } from "@/domain/values";
import { isoNow, now } from "@/platform/clock";
import { serially } from "@/platform/serially";
import { envelope } from "./envelope";
import { applyLimit, type ListParams, newestFirst } from "./lists";

// The server's operations on a client's days, implemented on the device for device-only mode.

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

/** Sorted by `latestWorkouts`, since workouts from the server have no `date`. */
export async function listWorkoutLogs(params?: ListParams) {
  const logs = latestWorkouts(await listRecords<WorkoutLog>("workoutLog")).map(({ log }) => log);
  return envelope(applyLimit(logs, params));
}

export async function createWorkoutLog(body: WorkoutLog) {
  const log: WorkoutLog = {
    ...body,
    id: newLocalId("workoutLog"),
    date: body.date || isoNow(),
    status: body.status || "in_progress",
    exercises: body.exercises ?? [],
    createdAt: isoNow(),
    local: true,
  };
  return envelope(await putRecord("workoutLog", log.id ?? "", log));
}

const changeWorkout = async (id: string, changes: object) =>
  envelope(
    await serially(`workoutLog ${id}`, async () => {
      const log = await getRecord<WorkoutLog>("workoutLog", id);
      if (!log) throw new Error("Workout log not found on this device");
      return putRecord("workoutLog", id, { ...log, ...changes, id, updatedAt: editTime(log) });
    }),
  );

export const updateWorkoutLog = changeWorkout;

export const completeWorkoutLog = (id: string, changes: object) =>
  changeWorkout(id, { ...changes, status: "completed", completedAt: isoNow() });

export async function deleteWorkoutLog(id: string) {
  await removeRecord("workoutLog", id);
  return envelope({ id });
}

export const listMeasurements = async (params?: ListParams) =>
  envelope(applyLimit(newestMeasurementsFirst(await listRecords<Measurement>("measurement")), params));

/**
 * A day has one measurement: a second one is merged into it, and never erases a value. If several were moved here, it
 * goes into the newest, whose values count.
 */
export const addMeasurement = async (body: Measurement) =>
  envelope(
    await serially("measurements", async () => {
      const date = body.date || isoNow();
      const stored = await listRecords<Measurement>("measurement");
      const [same] = mergeMeasurementsByDay(stored.filter((one) => dateKey(one.date) === dateKey(date)));
      if (!same?.id) {
        const id = newLocalId("measurement");
        return putRecord("measurement", id, { ...body, id, date, createdAt: isoNow(), local: true });
      }
      const given = Object.fromEntries(Object.entries(body).filter(([, value]) => hasValue(value)));
      const held = stored.find(({ id }) => id === same.id);
      return putRecord("measurement", same.id, {
        ...held,
        ...given,
        id: same.id,
        date: same.date,
        updatedAt: editTime(held ?? {}),
      });
    }),
  );

export const updateMeasurement = async (body: Measurement & { id: string }) =>
  envelope(
    await serially("measurements", async () => {
      const stored = await getRecord<Measurement>("measurement", body.id);
      if (!stored) throw new Error("Measurement not found on this device");
      return putRecord("measurement", body.id, { ...stored, ...body, updatedAt: editTime(stored) });
    }),
  );

export async function deleteMeasurement({ id }: { id: string }) {
  await serially("measurements", () => removeRecord("measurement", id));
  return envelope({ id });
}

export async function musculatureStatus() {
  const done = (await listRecords<WorkoutLog>("workoutLog")).filter(
    (log) => log.isCompleted === true || log.status === "completed",
  );
  return envelope(
    buildMusculatureStatus(
      done.map((log) => ({
        workoutDate: log.workoutDate || log.completedAt || log.date,
        exercises: musclesWorkedIn(log.exercises),
      })),
    ),
  );
}
