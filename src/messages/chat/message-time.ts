import { readMoment } from "@/domain/dates";
import { dateFormatFor } from "@/domain/formatters";

const CLOCK = { hour: "2-digit", minute: "2-digit" } as const;

/** The time of day of a message; empty when it has none. */
export function timeOf(createdAt: unknown, language: string): string {
  const moment = readMoment(createdAt);
  return moment ? dateFormatFor(language, CLOCK).format(moment) : "";
}
