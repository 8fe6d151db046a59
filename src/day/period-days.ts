import { dayNumber, storedDay } from "@/domain/dates";
import { PAUSE_DAYS } from "@/domain/day/cycle";
import { readDailyLogNotesObject } from "@/domain/day/day-notes";
import type { DailyLog, LifestyleMetrics } from "@/domain/day/records";
import type { HealthDay } from "@/domain/health/records";
import type { DayKey } from "@/platform/today";

const FLOWS = ["unspecified", "light", "medium", "heavy"];

const cycleOf = (lifestyle: LifestyleMetrics | null | undefined) =>
  readDailyLogNotesObject(lifestyle?.notes).cycle;

/**
 * The days of a history that were logged as days of a period. One that stands alone, with a "no" the day after, was a
 * slip: only today can be entered, so that "no" is all that takes it back.
 */
export function loggedPeriodDays(history: readonly DailyLog[]): DayKey[] {
  const said = new Map<number, boolean | undefined>();
  const days = history.flatMap(({ logDate, date, lifestyleMetrics }) => {
    const day = storedDay(logDate ?? date);
    const period = cycleOf(lifestyleMetrics)?.period;
    if (day) said.set(dayNumber(day), period);
    return day && period === true ? [day] : [];
  });
  const isSlip = (day: number) =>
    said.get(day + 1) === false &&
    !Array.from({ length: PAUSE_DAYS }, (_, before) => said.get(day - 1 - before)).includes(true);
  return days.filter((day) => !isSlip(dayNumber(day)));
}

/** Whether today is one: what the client says counts more than the health platform. */
export function isPeriodToday(
  lifestyle: LifestyleMetrics | null | undefined,
  health: HealthDay | null | undefined,
): boolean {
  const logged = cycleOf(lifestyle);
  return logged ? logged.period === true : FLOWS.includes(health?.menstrualFlow ?? "");
}
