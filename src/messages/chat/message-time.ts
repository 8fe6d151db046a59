import { parseTimestamp, toIsoDate } from "@/domain/dates";
import { dateFormatFor } from "@/domain/formatters";

const CLOCK = { hour: "2-digit", minute: "2-digit" } as const;

/** The time of day of a message; empty when it has none. */
export function timeOf(createdAt: unknown, language: string): string {
  const moment = parseTimestamp(createdAt);
  return moment ? dateFormatFor(language, CLOCK).format(moment) : "";
}

const DAY = { day: "numeric", month: "short" } as const;

/** When the last message of a conversation was written: the time on the same day, later the date. */
export function lastTimeOf(createdAt: unknown, language: string, today: string): string {
  const moment = parseTimestamp(createdAt);
  if (!moment || toIsoDate(moment) === today) return timeOf(createdAt, language);
  return dateFormatFor(language, DAY).format(moment);
}
