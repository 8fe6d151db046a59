import { mergeDailyLogNotes, readDailyLogNotesObject, touchesDailyLogNotes } from "@/domain/day/day-notes";
import type { ActivityEntry, DailyLog, DailyLogUpsert, DrinkEntry, LifestyleMetrics } from "@/domain/records";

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

/**
 * Whether a day already holds a drink or an activity. The entry that takes back a drink bears its moment too, with
 * the litres below zero.
 */
export function holdsEntry(notes: unknown, { drinkLog, activityLog }: DailyLogUpsert): boolean {
  const { drinks, activities } = readDailyLogNotesObject(notes);
  const isIn = (entries: readonly (DrinkEntry & ActivityEntry)[] | null | undefined, entry: object = {}) => {
    const { loggedAt, liters }: DrinkEntry = entry;
    return Boolean(loggedAt && entries?.some((one) => one.loggedAt === loggedAt && one.liters === liters));
  };
  return isIn(drinks, drinkLog) || isIn(activities, activityLog);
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

const dayOf = ({ date }: DailyLogUpsert): string => String(date ?? "").slice(0, 10);

/** What an update changes. Drinks and activities are added to the day and stand in nobody's way. */
export const thingsOfDay = (update: DailyLogUpsert): string[] => {
  const { date: _, idempotencyKey: _key, drinkLog: _drink, activityLog: _activity, ...fields } = update;
  return Object.keys(fields).map((field) => `${field} of ${dayOf(update)}`);
};

const DRINKS = ["waterLiters", "coffeeCups", "drinkLog", "drinks"];

/** The totals of what was drunk belong together. */
export const totalOfDay = (update: DailyLogUpsert): string | null =>
  DRINKS.some((field) => field in update) ? `drinks of ${dayOf(update)}` : null;
