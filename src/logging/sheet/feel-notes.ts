import { readDailyLogNotesObject } from "@/domain/day/day-notes";

export const FEEL_TAG_IDS = [
  "soreLegs",
  "sleptBadly",
  "stressed",
  "strong",
  "hungry",
  "travelling",
  "injured",
  "sick",
  "period",
] as const;

/** Tags that the coach should be told about. */
export const COACH_ALERT_FEEL_TAGS: ReadonlySet<string> = new Set(["injured", "sick"]);

export const MAX_NOTE_LENGTH = 140;

/** The tags in a day's notes, in the order in which they were chosen. */
export function readFeelTagsFromNotes(notes: unknown): string[] {
  const { feelTags } = readDailyLogNotesObject(notes);
  return Array.isArray(feelTags) ? feelTags.filter((tag) => typeof tag === "string") : [];
}

export function readFeelNoteFromNotes(notes: unknown): string {
  const { feelNote } = readDailyLogNotesObject(notes);
  return typeof feelNote === "string" ? feelNote : "";
}
