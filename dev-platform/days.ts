import { DAY_COLUMNS, mergeDailyLogNotes, touchesDailyLogNotes } from "@/domain/day/day-notes";
import type { DailyLog, DailyLogUpsert, LifestyleMetrics } from "@/domain/day/records";
import type { MealLog } from "@/domain/nutrition/records";
import type { Store } from "./store";

export type StoredMeal = MealLog & { id: string };
export type StoredDay = Omit<DailyLog, "mealLogs"> & {
  id: string;
  userId: string;
  logDate: string;
  mealLogs: StoredMeal[];
};

export const dayTable = (store: Store) => store.table<StoredDay>("days");

const idOf = (userId: string, day: string) => `day:${userId}:${day}`;

export const storedDay = (store: Store, userId: string, day: string) =>
  dayTable(store).get(idOf(userId, day));

/** The day's record, or a new one if nothing has been logged yet. */
export const dayToWrite = (store: Store, userId: string, day: string): StoredDay =>
  storedDay(store, userId, day) ?? {
    id: idOf(userId, day),
    userId,
    logDate: `${day}T00:00:00.000Z`,
    trainerNote: null,
    lifestyleMetrics: null,
    mealLogs: [],
  };

/** The sent fields replace the day's; drinks, activities and notes are merged by `mergeDailyLogNotes`. */
export function updateDay(store: Store, userId: string, day: string, update: DailyLogUpsert): StoredDay {
  const record = dayToWrite(store, userId, day);
  const metrics: LifestyleMetrics = { ...record.lifestyleMetrics };
  for (const field of DAY_COLUMNS) if (update[field] !== undefined) metrics[field] = update[field];
  if (touchesDailyLogNotes(update)) metrics.notes = mergeDailyLogNotes(metrics.notes, update);
  return dayTable(store).put({ ...record, lifestyleMetrics: metrics, updatedAt: new Date().toISOString() });
}

/** A person's days, newest first. */
export const daysOf = (store: Store, userId: string): StoredDay[] =>
  dayTable(store)
    .filter((record) => record.userId === userId)
    .sort((a, b) => b.logDate.localeCompare(a.logDate));
