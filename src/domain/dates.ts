import { now } from "@/platform/clock";
import { type DayKey, dayKeyOf } from "@/platform/today";

const DAY_MS = 86_400_000;

/** The calendar day that a moment belongs to on this device. */
export const toIsoDate = (date: Date): DayKey => dayKeyOf(date);

/** Local midnight of a day. A missing month or day counts as the first; an invalid day gives the current time. */
export function fromIsoDate(day: unknown): Date {
  const [year, month, dayOfMonth] = typeof day === "string" ? day.slice(0, 10).split("-").map(Number) : [];
  const date = year ? new Date(year, (month || 1) - 1, dayOfMonth || 1) : new Date(Number.NaN);
  return Number.isNaN(date.getTime()) ? new Date(now()) : date;
}

/**
 * The day of a date that the server or the device stored for a day (a measurement, a day's log, a meal):
 * its first ten characters as they stand, since converting them would move the day in half of the world.
 */
export const parseDayKey = (value: unknown): DayKey | null =>
  typeof value === "string" && /^\d{4}-\d{2}-\d{2}/.test(value) ? value.slice(0, 10) : null;

/** What to send for a day in a field with a time, like `takenAt`: noon in UTC. Its first ten characters are the day. */
export const utcNoonOf = (day: DayKey): string => `${day}T12:00:00.000Z`;

/** A stored moment, such as a workout's start. A bare date is the start of that local day. */
export function parseTimestamp(value: unknown): Date | null {
  if (value === null || value === undefined || value === "") return null;
  if (typeof value === "string" && /^\d{4}-\d{2}-\d{2}$/.test(value)) return fromIsoDate(value);
  if (!(typeof value === "string" || typeof value === "number" || value instanceof Date)) return null;
  const date = new Date(value);
  return Number.isNaN(date.getTime()) ? null : date;
}

/**
 * A date stored for a day, parsed as local time without its time zone: it keeps its day, and two dates of one day keep
 * their order.
 */
export const parseWallTime = (value: unknown): Date | null =>
  parseTimestamp(typeof value === "string" ? value.replace(/^(\d{4}-\d{2}-\d{2}T[\d:.]+).*$/, "$1") : value);

/** A day with a moment's local time, but without a time zone: it stays the same day in every zone. */
export const onDay = (day: DayKey, moment: Date): string => `${day}T${moment.toTimeString().slice(0, 8)}`;

/** The same time of day, so many calendar days later. */
export function shiftedDate(date: Date, days: number): Date {
  const shifted = new Date(date);
  shifted.setDate(shifted.getDate() + days);
  return shifted;
}

export const shiftedDay = (day: DayKey, days: number): DayKey =>
  toIsoDate(shiftedDate(fromIsoDate(day), days));

/** The last days up to the given one, oldest first. */
export const daysEndingOn = (last: DayKey, count: number): DayKey[] =>
  Array.from({ length: count }, (_, index) => shiftedDay(last, index + 1 - count));

/** Days since the epoch, the same in every time zone; NaN for an invalid day. */
export const dayNumber = (day: DayKey): number =>
  Math.round(Date.parse(utcNoonOf(String(day).slice(0, 10))) / DAY_MS);

/** Whole periods of 24 hours since the date. */
export function daysBetween(date: Date | null | undefined, at = now()): number | null {
  const days = date ? Math.floor((at - date.getTime()) / DAY_MS) : Number.NaN;
  return Number.isFinite(days) ? Math.max(0, days) : null;
}

/** Local midnight of a date's day, shifted by a number of days. */
export const midnightOf = (date: Date, days = 0) =>
  new Date(date.getFullYear(), date.getMonth(), date.getDate() + days);

/** The weekday with Monday as 0. */
export const mondayFirstIndex = (date: Date): number => (date.getDay() + 6) % 7;

export const startOfWeekMonday = (date: Date): Date => midnightOf(date, -mondayFirstIndex(date));

/** Midnights of the seven days, Monday first, of the week that holds the date. */
export const buildWeekDayKeys = (date = new Date(now())): Date[] =>
  Array.from({ length: 7 }, (_, index) => midnightOf(startOfWeekMonday(date), index));

/** Local midnights of the last `count` days, oldest first and today's last. */
export function buildRecentDayKeys(count = 30): Date[] {
  const today = new Date(now());
  return Array.from({ length: count }, (_, index) => midnightOf(today, index + 1 - count));
}
