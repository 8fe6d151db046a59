import { failureStatus } from "@/data/device/failure-kinds";
import { isLocalStorageMode } from "@/data/device/storage-mode";
import { integrations } from "@/data/server/endpoints/integrations";
import type { HealthDay } from "@/domain/health/records";
import { asArray, type Reply } from "@/domain/replies";
import { localAware } from "../core/local-aware";
import { getHealthDay } from "../device/health";

/**
 * The health figures imported for a day. On this device they lack the steps goal, which is in the profile on the
 * server.
 */
export const readHealthDay = (date: string): Promise<Reply<HealthDay>> =>
  localAware(
    () => integrations.healthDay(date),
    () => getHealthDay(date),
  )();

/** The same for several days, in the given order. */
export async function readHealthDays(dates: readonly string[]): Promise<Reply<HealthDay>[]> {
  if (isLocalStorageMode()) return Promise.all(dates.map((date) => readHealthDay(date)));
  const sorted = [...dates].sort();
  if (sorted.length === 0) return [];
  try {
    const reply = await integrations.healthDays(sorted[0], sorted.at(-1));
    const byDate = new Map(asArray(reply).map((day) => [day.date, day]));
    return dates.map((date) => ({ data: byDate.get(date) ?? null }));
  } catch (error) {
    // Older servers have no route for several days.
    if (failureStatus(error) !== 404) throw error;
    return Promise.all(dates.map((date) => readHealthDay(date)));
  }
}
