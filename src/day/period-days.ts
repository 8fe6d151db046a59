import { storedDay } from "@/domain/dates";
import { readDailyLogNotesObject } from "@/domain/day/day-notes";
import type { DailyLog, LifestyleMetrics } from "@/domain/day/records";
import type { HealthDay } from "@/domain/health/records";
import type { DayKey } from "@/platform/today";

const FLOWS = ["unspecified", "light", "medium", "heavy"];

const cycleOf = (lifestyle: LifestyleMetrics | null | undefined) =>
  readDailyLogNotesObject(lifestyle?.notes).cycle;

/** The days of a history that were logged as days of a period. */
export const loggedPeriodDays = (history: readonly DailyLog[]): DayKey[] =>
  history.flatMap(({ logDate, date, lifestyleMetrics }) => {
    const day = storedDay(logDate ?? date);
    return day && cycleOf(lifestyleMetrics)?.period === true ? [day] : [];
  });

/** Whether today is one: what the client says counts more than the health platform. */
export function isPeriodToday(
  lifestyle: LifestyleMetrics | null | undefined,
  health: HealthDay | null | undefined,
): boolean {
  const logged = cycleOf(lifestyle);
  return logged ? logged.period === true : FLOWS.includes(health?.menstrualFlow ?? "");
}
