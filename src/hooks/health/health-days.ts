import { failureStatus } from "@/data/device/failure-kinds";
import { isLocalStorageMode } from "@/data/device/storage-mode";
import { integrations } from "@/data/server/endpoints/integrations";
import type { HealthDay } from "@/domain/health/records";
import { asArray, type Reply } from "@/domain/replies";
import { localAware } from "../core/local-aware";
import { getHealthDay } from "../device/health";

/** What was imported for one day. On this device that is all: the steps goal stands in the profile, on the server. */
export const readHealthDay = (date: string): Promise<Reply<HealthDay>> =>
  localAware(
    () => integrations.healthDay(date),
    () => getHealthDay(date),
  )();

/** What was imported for several days, in the order in which they are named. */
export async function readHealthDays(dates: readonly string[]): Promise<Reply<HealthDay>[]> {
  if (isLocalStorageMode()) return Promise.all(dates.map((date) => readHealthDay(date)));
  const sorted = [...dates].sort();
  if (sorted.length === 0) return [];
  try {
    const reply = await integrations.healthDays(sorted[0], sorted.at(-1));
    const byDate = new Map(asArray(reply).map((day) => [day.date, day]));
    return dates.map((date) => ({ data: byDate.get(date) ?? null }));
  } catch (error) {
    // An older server knows single days only.
    if (failureStatus(error) !== 404) throw error;
    return Promise.all(dates.map((date) => readHealthDay(date)));
  }
}
