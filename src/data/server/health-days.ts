import type { HealthDay } from "@/domain/health/records";
import { asArray, unwrap } from "@/domain/replies";
import type { DayKey } from "@/platform/today";
import { failureStatus } from "../device/failure-kinds";
import type { RequestOptions } from "./api";
import { integrations } from "./endpoints/integrations";
import { runConcurrently } from "./run-concurrently";

/** The health days of a period, which is given by its days in their order. Those without figures may be missing. */
export async function fetchHealthDays(
  period: readonly DayKey[],
  options?: RequestOptions,
): Promise<HealthDay[]> {
  try {
    return asArray(await integrations.healthDays(period[0], period.at(-1), options));
  } catch (error) {
    // Older servers have no route for several days.
    if (failureStatus(error) !== 404) throw error;
  }
  const days: HealthDay[] = [];
  await runConcurrently(
    period.map((date) => ({ date })),
    async ({ date }) => {
      days.push({ ...unwrap(await integrations.healthDay(date, options)), date });
    },
  );
  return days;
}
