import { allFields } from "@/domain/all-fields";
import { parseDayKey } from "@/domain/dates";
import { withDayUpdate } from "@/domain/day/day-notes";
import { type DayChange, formDayUpdate } from "@/domain/day/drink-changes";
import type { DailyLog, DailyLogNotes, DailyLogUpsert } from "@/domain/day/records";
import { numberOrZero } from "@/domain/numbers";
import { isObject } from "@/domain/values";
import type { TextKey } from "@/i18n/translate";
import { inList } from "../cache/in-reply";
import type { CacheEditor } from "../cache/optimistic-updates";

// How a change of a day shows in the cached days, what it conflicts with, and its error message. `formDayUpdate`
// (`domain/day/drink-changes.ts`) computes the new totals.

type ChangeOfDay = (day: DailyLog) => DailyLog;

const emptyDay = (date: string): DailyLog => ({ logDate: date, lifestyleMetrics: null, mealLogs: [] });

/** Changes the day in a cached reply, bare or in an envelope. Without one it starts empty, so that logging goes on. */
const inDay =
  (date: string, change: ChangeOfDay) =>
  (reply: unknown): unknown => {
    const empty = emptyDay(date);
    if (!isObject(reply)) return change(empty);
    if ("data" in reply) return { ...reply, data: change(isObject(reply.data) ? reply.data : empty) };
    return change(reply);
  };

/** Changes the day in a list of days, the newest first. */
const inDays = (date: string, change: ChangeOfDay) =>
  inList((days: DailyLog[]) => {
    const dayOf = (log: DailyLog) => parseDayKey(log?.logDate ?? log?.date) ?? "";
    if (days.some((log) => dayOf(log) === date))
      return days.map((log) => (dayOf(log) === date ? change(log) : log));
    const empty = emptyDay(date);
    const changed = change(empty);
    if (changed === empty) return days;
    const later = days.filter((log) => dayOf(log) > date);
    return [...later, changed, ...days.slice(later.length)];
  });

/** Changes a day wherever it is cached: what was logged offline may be yesterday's by now. */
export function changeCachedDay(cache: CacheEditor, date: string, change: ChangeOfDay): void {
  cache.update(["daily-logs", { date }], inDay(date, change));
  cache.update(["daily-logs", "history"], inDays(date, change));
}

/** The same for every cached day, if the date isn't known. */
export function changeCachedDays(cache: CacheEditor, change: ChangeOfDay): void {
  cache.update(["daily-logs"], (reply, key) => {
    if (!reply) return reply;
    if (key[1] === "history") return inList((days: DailyLog[]) => days.map(change))(reply);
    const date = (key[1] as { date?: string } | null)?.date;
    return date ? inDay(date, change)(reply) : reply;
  });
}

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

/** What `formDayUpdate` adds to the day's totals. The day is fetched first, and these names are no conflict keys. */
const DELTAS: readonly string[] = allFields<Exclude<keyof DayChange, keyof DailyLogUpsert>>({
  drinkEdit: true,
  addedCups: true,
  healthLiters: true,
});

/** Conflict keys of a change. A new drink blocks only later changes of itself. */
export function conflictKeysOfDay(change: DayChange): string[] {
  const { date: _, idempotencyKey: _key, activityLog: _activity, drinkLog, ...fields } = change;
  const drink = drinkLog ?? fields.drinkEdit?.drink;
  const replaced = Object.keys(fields).filter((field) => !DELTAS.includes(field));
  const conflictKeys = [...replaced, ...(drink?.loggedAt ? [`drink ${drink.loggedAt}`] : [])];
  return conflictKeys.map((key) => `${key} of ${dayOf(change)}`);
}

const TOTALS = ["waterLiters", "coffeeCups", "drinkLog", "drinks", ...DELTAS];

/** The key of the total that a change belongs to: all drinks of a day share one. */
export const totalKeyOfDay = (change: DayChange): string | null =>
  TOTALS.some((field) => field in change) ? `drinks of ${dayOf(change)}` : null;

/** Fields without a message of their own: sent with others, drinks, or unused. */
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

/** The error message for a refused change. Undoing a drink is a change, too. */
export function refusalOfDay(change: DayChange): TextKey {
  const isTakenBack = numberOrZero(change.drinkLog?.liters) < 0 || numberOrZero(change.addedCups) < 0;
  const [, text] = Object.entries(REFUSALS).find(([field]) => field in change) ?? [];
  if (isTakenBack) return "app.day.undoError";
  return text ?? "app.day.hydrationSaveError";
}
