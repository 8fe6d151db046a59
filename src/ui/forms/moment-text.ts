import { dateLocaleFor } from "@/i18n/date-locale";
import { toWesternDigits } from "@/i18n/digits";
import { timeOfDay } from "@/platform/clock";
import { dayKeyOf } from "@/platform/today";

export type MomentMode = "date" | "time";

const SHOWN: Readonly<Record<MomentMode, Intl.DateTimeFormatOptions>> = {
  date: { day: "numeric", month: "short", year: "numeric" },
  time: { hour: "2-digit", minute: "2-digit" },
};

const formats = new Map<string, Intl.DateTimeFormat>();

/** A day or a time as the language writes it. */
export function momentText(moment: Date, mode: MomentMode, language: string): string {
  const key = `${language} ${mode}`;
  const format = formats.get(key) ?? new Intl.DateTimeFormat(dateLocaleFor(language), SHOWN[mode]);
  formats.set(key, format);
  return toWesternDigits(format.format(moment));
}

/** The local time of day as HH:MM. */
export const toTimeInputValue = (moment: Date): string =>
  [moment.getHours(), moment.getMinutes()].map((part) => String(part).padStart(2, "0")).join(":");

/** Parses a form's day. It is taken at noon, so that no change of the clocks moves it to another day. */
function readDay(value: string, today: Date): Date {
  const [year = 0, month = 0, day = 0] = value.slice(0, 10).split("-").map(Number);
  const noon = new Date(year, month - 1, day, 12);
  const isThatDay = dayKeyOf(noon) === value.slice(0, 10);
  return isThatDay ? noon : new Date(today.getFullYear(), today.getMonth(), today.getDate(), 12);
}

/** Parses a form's time. */
function readTime(value: string): Date {
  const [hours = 0, minutes = 0] = value.split(":").map((part) => Number(part) || 0);
  return timeOfDay(hours, minutes);
}

/** Parses a form's value. An empty time gives the current one; an empty or invalid day gives today. */
export function readFieldValue(value: string, mode: MomentMode, now: Date): Date {
  return mode === "date" ? readDay(value, now) : readTime(value || toTimeInputValue(now));
}

export const writeFieldValue = (moment: Date, mode: MomentMode): string =>
  mode === "date" ? dayKeyOf(moment) : toTimeInputValue(moment);
