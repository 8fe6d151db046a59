import { dateFormatFor } from "@/domain/formatters";
import type { DayKey } from "@/platform/today";

const LONG_DAY = { weekday: "long", day: "numeric", month: "long" } as const;

let english: Intl.DateTimeFormat | undefined;

/** "Wednesday 23 December": in English the day stands before the month, as in the other languages. */
export function headerDate(day: DayKey, language: string): string {
  const date = new Date(`${day}T00:00`);
  if (language !== "en") return dateFormatFor(language, LONG_DAY).format(date);
  english ??= new Intl.DateTimeFormat("en-GB", LONG_DAY);
  return english.format(date);
}
