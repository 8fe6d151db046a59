import { dayNumber, parseDayKey } from "@/domain/dates";
import { type CycleStatus, computeCycleStatus, PAUSE_DAYS } from "@/domain/day/cycle";
import { readDailyLogNotesObject } from "@/domain/day/day-notes";
import type { DailyLog, LifestyleMetrics } from "@/domain/day/records";
import type { HealthDay } from "@/domain/health/records";
import { memoizeByIdentity } from "@/hooks/core/memoize";
import type { DayKey } from "@/platform/today";

/** How many of the newest logged days the cycle is calculated from. */
export const CYCLE_HISTORY_DAYS = 90;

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

const periodDaysOf = memoizeByIdentity(loggedPeriodDays);

interface ShownDay {
  isoDate: DayKey;
  lifestyle: LifestyleMetrics | null | undefined;
  health: HealthDay | null | undefined;
}

/** The cycle on a day, for the client and the coach alike. The history has `CYCLE_HISTORY_DAYS` at most. */
export function cycleStatusOn(
  { isoDate, lifestyle, health }: ShownDay,
  history: readonly DailyLog[],
): CycleStatus | null {
  const periodDates = periodDaysOf(history).filter((day) => day !== isoDate);
  if (isPeriodToday(lifestyle, health)) periodDates.push(isoDate);
  // Only a full list may lack earlier days.
  const oldest = history[CYCLE_HISTORY_DAYS - 1];
  const knownSince = parseDayKey(oldest?.logDate ?? oldest?.date);
  return computeCycleStatus({ todayIso: isoDate, periodDates, knownSince });
}
