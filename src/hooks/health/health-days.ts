import { isLocalStorageMode } from "@/data/device/storage-mode";
import { integrations } from "@/data/server/endpoints/integrations";
import { fetchHealthDays } from "@/data/server/health-days";
import type { HealthDay } from "@/domain/health/records";
import type { Reply } from "@/domain/replies";
import { getHealthDay } from "@/sync/on-device/health";
import { localAware } from "@/sync/on-device/local-aware";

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
  if (dates.length === 0) return [];
  const byDate = new Map((await fetchHealthDays([...dates].sort())).map((day) => [day.date, day]));
  return dates.map((date) => ({ data: byDate.get(date) ?? null }));
}
