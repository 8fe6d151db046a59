import { mergeDailyLogNotes, readDailyLogNotesObject, touchesDailyLogNotes } from "@/domain/day/day-notes";
import type { DailyLog, DailyLogUpsert, LifestyleMetrics } from "@/domain/records";

// How a change of a day shows in what is cached of it: bare, in an envelope, or nothing yet.

const LIFESTYLE = ["energyLevel", "sleepHours", "moodScore", "waterLiters", "steps", "stressLevel"] as const;

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === "object" && value !== null;

/** Changes the day in a cached reply. One that could not be read starts empty, so that logging goes on. */
export const inDay =
  (date: string, change: (day: DailyLog) => DailyLog) =>
  (reply: unknown): unknown => {
    const empty: DailyLog = { logDate: date, lifestyleMetrics: null, mealLogs: [] };
    if (!isRecord(reply)) return change(empty);
    if ("data" in reply) return { ...reply, data: change(isRecord(reply.data) ? reply.data : empty) };
    return change(reply);
  };

/** Whether a day already holds a drink or an activity, by the moment at which it was logged. */
export function holdsEntry(notes: unknown, { drinkLog, activityLog }: DailyLogUpsert): boolean {
  const { drinks, activities } = readDailyLogNotesObject(notes);
  const isThere = (
    entries: readonly { loggedAt?: string }[] | null | undefined,
    entry?: { loggedAt?: string },
  ) => Boolean(entry?.loggedAt) && Boolean(entries?.some(({ loggedAt }) => loggedAt === entry?.loggedAt));
  return isThere(drinks, drinkLog) || isThere(activities, activityLog);
}

/** A day with the new values over its own. */
export const withUpdate =
  (update: DailyLogUpsert) =>
  (day: DailyLog): DailyLog => {
    const old = day.lifestyleMetrics;
    if (holdsEntry(old?.notes, update)) return day;
    const lifestyle: LifestyleMetrics = { ...old };
    for (const field of LIFESTYLE) if (field in update) lifestyle[field] = update[field];
    if (touchesDailyLogNotes(update)) lifestyle.notes = mergeDailyLogNotes(lifestyle.notes, update);
    return { ...day, lifestyleMetrics: lifestyle };
  };

const TOTALS = ["waterLiters", "coffeeCups", "drinkLog", "drinks"];

/** What an update changes, so that only what changes the same waits behind it. */
export function thingsOfDay({ date, idempotencyKey: _, ...fields }: DailyLogUpsert): string[] {
  const day = String(date ?? "").slice(0, 10);
  return [
    ...new Set(Object.keys(fields).map((field) => `${TOTALS.includes(field) ? "drinks" : field} of ${day}`)),
  ];
}
