import { isoNow } from "@/platform/clock";
import { allFields } from "../all-fields";
import type { DailyLogNotes, DailyLogUpsert, LifestyleMetrics } from "./records";

const MOST_ACTIVITIES = 40;
const MOST_DRINKS = 60;

/** Fields that an update replaces. The text note and the two lists are merged by rules of their own. */
const NOTE_KEYS = allFields<Exclude<keyof DailyLogNotes, "textNote" | "activities" | "drinks">>({
  workoutDone: true,
  mealsFollowed: true,
  coffeeCups: true,
  drinksCount: true,
  feelTags: true,
  feelNote: true,
  mindfulMinutes: true,
  cycle: true,
});

type Notes = DailyLogNotes & Record<string, unknown>;

/** The notes object, or null for the plain note of an older day. */
function parseNotes(text: unknown): Notes | null {
  if (typeof text !== "string" || !text.startsWith("{")) return null;
  try {
    return JSON.parse(text);
  } catch {
    return null;
  }
}

/** Everything about a day that has no column of its own. A plain note is not among it. */
export const readDailyLogNotesObject = (text: unknown): DailyLogNotes => parseNotes(text) ?? {};

/** Whether an update changes the notes, even if it only clears them. */
export const touchesDailyLogNotes = (update: DailyLogUpsert | null = {}): boolean =>
  (["notes", "activityLog", "drinkLog", "drinks", ...NOTE_KEYS] as const).some(
    (key) => update?.[key] !== undefined,
  );

const isEntry = <Entry>(value: Entry): value is Entry & object => typeof value === "object" && value !== null;

const withLoggedAt = <Entry extends { loggedAt?: string }>(entry: Entry): Entry => ({
  ...entry,
  loggedAt: entry.loggedAt || isoNow(),
});

const appended = <Entry extends { loggedAt?: string }>(list: unknown, entry: Entry, most: number): Entry[] =>
  [...(Array.isArray(list) ? list : []), withLoggedAt(entry)].slice(-most);

/** The notes text after an update. Fields that this version doesn't know stay as they are. */
export function mergeDailyLogNotes(text: unknown, update: DailyLogUpsert = {}): string {
  const old = parseNotes(text);
  const notes: Notes = { ...(old ?? { textNote: typeof text === "string" ? text : "" }) };

  // Screens that don't show the note send it empty: that must not wipe it.
  if (update.notes !== undefined && !(old && update.notes === "")) notes.textNote = update.notes;
  for (const key of NOTE_KEYS) {
    if (update[key] !== undefined) notes[key as string] = update[key];
  }
  if (isEntry(update.activityLog)) {
    notes.activities = appended(notes.activities, update.activityLog, MOST_ACTIVITIES);
  }
  if (isEntry(update.drinkLog)) notes.drinks = appended(notes.drinks, update.drinkLog, MOST_DRINKS);
  if (Array.isArray(update.drinks)) notes.drinks = update.drinks.slice(-MOST_DRINKS);
  return JSON.stringify(notes);
}

/** The values of a day with a column of their own. */
export const DAY_COLUMNS = allFields<Exclude<keyof LifestyleMetrics, "notes">>({
  energyLevel: true,
  sleepHours: true,
  moodScore: true,
  waterLiters: true,
  steps: true,
  stressLevel: true,
});

/** A day's values after an update: those with a column of their own, and the notes for the rest. */
export function withDayUpdate(
  old: LifestyleMetrics | null | undefined,
  update: DailyLogUpsert,
): LifestyleMetrics {
  const lifestyle: LifestyleMetrics = { ...old };
  for (const field of DAY_COLUMNS) if (field in update) lifestyle[field] = update[field];
  if (touchesDailyLogNotes(update)) lifestyle.notes = mergeDailyLogNotes(lifestyle.notes, update);
  return lifestyle;
}
