import { dayNumber, parseDayKey } from "@/domain/dates";
import { type CycleStatus, computeCycleStatus, PAUSE_DAYS } from "@/domain/day/cycle";
import { readDailyLogNotesObject } from "@/domain/day/day-notes";
import type { DailyLog, LifestyleMetrics } from "@/domain/day/records";
import type { HealthDay } from "@/domain/health/records";
import type { DayKey } from "@/platform/today";

const FLOWS = ["unspecified", "light", "medium", "heavy"];

const cycleOf = (lifestyle: LifestyleMetrics | null | undefined) =>
  readDailyLogNotesObject(lifestyle?.notes).cycle;

/**
 * The logged period days of a history. A single one with a "no" on the next day was a mistake: only today can be
 * entered, so that "no" is the only way to correct it.
 */
export function loggedPeriodDays(history: readonly DailyLog[]): DayKey[] {
  const said = new Map<number, boolean | undefined>();
  const days = history.flatMap(({ logDate, date, lifestyleMetrics }) => {
    const day = parseDayKey(logDate ?? date);
    const period = cycleOf(lifestyleMetrics)?.period;
    if (day) said.set(dayNumber(day), period);
    return day && period === true ? [day] : [];
  });
  const isSlip = (day: number) =>
    said.get(day + 1) === false &&
    !Array.from({ length: PAUSE_DAYS }, (_, before) => said.get(day - 1 - before)).includes(true);
  return days.filter((day) => !isSlip(dayNumber(day)));
}

/** Whether today is a period day. The client's own entry overrides the health platform. */
export function isPeriodToday(
  lifestyle: LifestyleMetrics | null | undefined,
  health: HealthDay | null | undefined,
): boolean {
  const logged = cycleOf(lifestyle);
  return logged ? logged.period === true : FLOWS.includes(health?.menstrualFlow ?? "");
}

/** The client's place in the cycle on one day, from the logged period days and what is known of that day. */
export function cycleStatusOn(
  isoDate: DayKey,
  loggedDays: readonly DayKey[],
  lifestyle: LifestyleMetrics | null | undefined,
  health: HealthDay | null | undefined,
): CycleStatus | null {
  const periodDates = loggedDays.filter((day) => day !== isoDate);
  if (isPeriodToday(lifestyle, health)) periodDates.push(isoDate);
  return computeCycleStatus({ todayIso: isoDate, periodDates });
}
