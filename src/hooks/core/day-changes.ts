import { withDayUpdate } from "@/domain/day/day-notes";
import { type DayChange, formDayUpdate } from "@/domain/day/drink-changes";
import type { DailyLog, DailyLogNotes } from "@/domain/day/records";
import { numberOrZero } from "@/domain/numbers";
import { isObject } from "@/domain/values";
import type { TextKey } from "@/i18n/translate";

// How a change of a day shows in what is cached of it: bare, in an envelope, or nothing yet.

/** Changes the day in a cached reply. One that could not be read starts empty, so that logging goes on. */
export const inDay =
  (date: string, change: (day: DailyLog) => DailyLog) =>
  (reply: unknown): unknown => {
    const empty: DailyLog = { logDate: date, lifestyleMetrics: null, mealLogs: [] };
    if (!isObject(reply)) return change(empty);
    if ("data" in reply) return { ...reply, data: change(isObject(reply.data) ? reply.data : empty) };
    return change(reply);
  };

/** A day with the new values over its own. */
export const withUpdate =
  (change: DayChange) =>
  (day: DailyLog): DailyLog => {
    const old = day.lifestyleMetrics;
    const update = formDayUpdate(change, old);
    if (!update) return day;
    return { ...day, lifestyleMetrics: withDayUpdate(old, update) };
  };

const dayOf = ({ date }: DayChange): string => String(date ?? "").slice(0, 10);

/** What a change concerns. New drinks stand in nobody's way, but what changes one waits behind it. */
export function thingsOfDay(change: DayChange): string[] {
  const { date: _, idempotencyKey: _key, activityLog: _activity, ...rest } = change;
  const { drinkLog, drinkEdit, addedCups: _cups, healthLiters: _health, ...fields } = rest;
  const drink = drinkLog ?? drinkEdit?.drink;
  const things = [...Object.keys(fields), ...(drink?.loggedAt ? [`drink ${drink.loggedAt}`] : [])];
  return things.map((thing) => `${thing} of ${dayOf(change)}`);
}

const DRINKS = ["waterLiters", "coffeeCups", "drinkLog", "drinks", "drinkEdit", "addedCups"];

/** The totals of what was drunk belong together. */
export const totalOfDay = (change: DayChange): string | null =>
  DRINKS.some((field) => field in change) ? `drinks of ${dayOf(change)}` : null;

/** What goes with other values, is drunk, or is sent by no screen. */
type SaidWithOthers =
  | "textNote"
  | "activities"
  | "drinks"
  | "drinksCount"
  | "coffeeCups"
  | "feelTags"
  | "feelNote"
  | "workoutDone"
  | "mealsFollowed";

const REFUSALS = {
  drinkLog: "app.dialog.logCount.saveError",
  addedCups: "app.dialog.logCount.saveError",
  activityLog: "app.logSheet.activity.saveError",
  moodScore: "app.moodSheet.saveFailed",
  sleepHours: "app.dialog.sleep.saveError",
  mindfulMinutes: "app.dialog.mindful.saveError",
  cycle: "app.dialog.cycle.saveError",
} as const satisfies Partial<Record<keyof DayChange, TextKey>> &
  Record<Exclude<keyof DailyLogNotes, SaidWithOthers>, TextKey>;

/** Says what was refused. To take a drink back is a change like any other. */
export function refusalOfDay(change: DayChange): TextKey {
  const isTakenBack = numberOrZero(change.drinkLog?.liters) < 0 || numberOrZero(change.addedCups) < 0;
  const [, text] = Object.entries(REFUSALS).find(([field]) => field in change) ?? [];
  if (isTakenBack) return "app.day.undoError";
  return text ?? "app.day.hydrationSaveError";
}
