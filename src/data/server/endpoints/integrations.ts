import type { DayMetricPreferences } from "@/domain/day/day-metrics";
import type { HealthDay, HealthStoreStatus } from "@/domain/health/records";
import type { Reply } from "@/domain/replies";
import { body, fields, get, post, put } from "./row";

/** Health data of the day, and which figures of a day a client sees. */
export const integrations = {
  googleFitStatus: get("/integrations/google-fit/status"),
  appleHealthStatus: get("/integrations/apple-health/status").answers<Reply<HealthStoreStatus>>(),
  appleHealthSync: post("/integrations/apple-health/sync", fields<{ days: unknown[] }>()),
  googleHealthStatus: get("/integrations/google-health/status"),
  googleHealthSync: post("/integrations/google-health/sync"),
  googleHealthLink: post("/integrations/google-health/link"),
  healthDay: get("/integrations/health/day", (date?: string) => ({ date })).answers<Reply<HealthDay>>(),
  healthDays: get("/integrations/health/days", (from?: string, to?: string) => ({ from, to })).answers<
    Reply<HealthDay[]>
  >(),
  dayMetricPreferences: get("/day-metrics/preferences").answers<Reply<Partial<DayMetricPreferences>>>(),
  saveDayMetricPreferences: put("/day-metrics/preferences", body).answers<
    Reply<Partial<DayMetricPreferences>>
  >(),
};
