import { body, fields, get, post, put } from "./row";

/** Health data of the day, and which figures of a day a client sees. */
export const integrations = {
  googleFitStatus: get("/integrations/google-fit/status"),
  appleHealthStatus: get("/integrations/apple-health/status"),
  appleHealthSync: post("/integrations/apple-health/sync", fields<{ days: unknown[] }>()),
  googleHealthStatus: get("/integrations/google-health/status"),
  googleHealthSync: post("/integrations/google-health/sync"),
  googleHealthLink: post("/integrations/google-health/link"),
  healthDay: get("/integrations/health/day", (date?: string) => ({ date })),
  healthDays: get("/integrations/health/days", (from?: string, to?: string) => ({ from, to })),
  dayMetricPreferences: get("/day-metrics/preferences"),
  saveDayMetricPreferences: put("/day-metrics/preferences", body),
};
