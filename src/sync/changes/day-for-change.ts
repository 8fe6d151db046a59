import { isRefusal } from "@/data/device/failure-kinds";
import type { RequestOptions } from "@/data/server/api";
import { dailyLogs } from "@/data/server/endpoints/daily-logs";
import { integrations } from "@/data/server/endpoints/integrations";
import type { DayChange } from "@/domain/day/drink-changes";
import { drinkEntryRows, hydrationLiters } from "@/domain/day/drinks";
import type { DailyLog } from "@/domain/day/records";
import type { HealthDay } from "@/domain/health/records";
import { enteredNumber, numberOrZero } from "@/domain/numbers";
import { type Reply, unwrap } from "@/domain/replies";
import * as deviceDays from "../on-device/days";
import { getHealthDay } from "../on-device/health";
import { localAwareInQueue } from "../on-device/local-aware";

/** A day as it is just before a change of it is sent. */
export interface DayForChange {
  data: DailyLog | null;
  /**
   * The water that the health platform has counted: the first drink is added to it, and deleting the last one restores
   * it.
   */
  counted?: Pick<DayChange, "healthLiters">;
}

const readDay = async (date: DayChange["date"], options: RequestOptions): Promise<DailyLog | null> =>
  unwrap(
    await localAwareInQueue(
      () => dailyLogs.get({ date, userId: options.owner }, options),
      () => deviceDays.getDailyLog({ date }),
    ),
  );

/**
 * The water that the health platform has counted; null if the server refuses. On any other error the drink waits, or
 * its total would overwrite that figure.
 */
const readCounted = (date: DayChange["date"], options: RequestOptions): Promise<Reply<HealthDay>> =>
  localAwareInQueue<Reply<HealthDay>>(
    () => integrations.healthDay(String(date).slice(0, 10), options),
    () => getHealthDay(String(date).slice(0, 10)),
  ).catch((error) => {
    if (isRefusal(error)) return null;
    throw error;
  });

const removesDrink = ({ drinkLog, drinkEdit }: DayChange): boolean =>
  drinkEdit?.to === null || numberOrZero(drinkLog?.liters) < 0;

/** Reads the day, and for its first drink, or the last one to go, also what the health platform has counted. */
export async function readForChange(change: DayChange, options: RequestOptions): Promise<DayForChange> {
  const data = await readDay(change.date, options);
  const day = data?.lifestyleMetrics;
  const isFirst = (change.drinkLog || change.drinkEdit) && hydrationLiters(day) === 0;
  const isLast = removesDrink(change) && drinkEntryRows(day?.notes).length === 1;
  if (!isFirst && !isLast) return { data };
  const healthLiters = enteredNumber(unwrap(await readCounted(change.date, options))?.waterLiters);
  const counted = healthLiters === null ? {} : { healthLiters };
  // Another phone may have logged meanwhile.
  return { data: await readDay(change.date, options), counted };
}
