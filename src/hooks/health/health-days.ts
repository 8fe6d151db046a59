import { failureStatus } from "@/data/device/failure-kinds";
import { isLocalStorageMode } from "@/data/device/storage-mode";
import { integrations } from "@/data/server/endpoints/integrations";
import { nutrition } from "@/data/server/endpoints/nutrition";
import { enteredNumber } from "@/domain/numbers";
import type { HealthDay, NutritionProfile } from "@/domain/records";
import { asArray, type Reply, unwrap } from "@/domain/replies";
import { getHealthDay } from "../device/health";

/**
 * The steps goal stands in the profile, which lives on the server wherever the days are. While the server is away, the
 * profile as it was read before tells it.
 */
const readTargetSteps = async (known?: Reply<NutritionProfile>): Promise<number | null> => {
  const profile = await nutrition.profile<Reply<NutritionProfile>>().catch(() => known);
  return enteredNumber(unwrap(profile)?.targetSteps);
};

/** What was imported for one day. */
export async function readHealthDay(
  date: string,
  known?: Reply<NutritionProfile>,
): Promise<Reply<HealthDay>> {
  if (!isLocalStorageMode()) return integrations.healthDay<Reply<HealthDay>>(date);
  return getHealthDay(date, { targetSteps: await readTargetSteps(known) });
}

/** What was imported for several days, in the order in which they are named. */
export async function readHealthDays(
  dates: readonly string[],
  known?: Reply<NutritionProfile>,
): Promise<Reply<HealthDay>[]> {
  if (isLocalStorageMode()) {
    const targetSteps = await readTargetSteps(known);
    return Promise.all(dates.map((date) => getHealthDay(date, { targetSteps })));
  }
  const sorted = [...dates].sort();
  if (sorted.length === 0) return [];
  try {
    const reply = await integrations.healthDays<HealthDay[]>(sorted[0], sorted.at(-1));
    const byDate = new Map(asArray(reply).map((day) => [day.date, day]));
    return dates.map((date) => ({ data: byDate.get(date) ?? null }));
  } catch (error) {
    // An older server knows single days only.
    if (failureStatus(error) !== 404) throw error;
    return Promise.all(dates.map((date) => readHealthDay(date)));
  }
}
