import type { DayMetricId, EnteredMetricId } from "@/domain/day/day-metrics";

export type MetricSource = "log" | "health" | "workouts" | "progress";

const LOGGED: Partial<Record<DayMetricId, readonly MetricSource[]>> = {
  hydration: ["log", "health"],
  sleep: ["log", "health"],
  activity: ["log", "workouts"],
  weight: ["progress", "health"],
  bodyFat: ["progress", "health"],
  mindfulMinutes: ["log", "health"],
  cycle: ["log", "health"],
} satisfies Record<EnteredMetricId, readonly MetricSource[]>;

/** The possible sources of a metric. Only when all of them have been loaded is it certain that there is no value. */
export const sourcesOf = (id: DayMetricId): readonly MetricSource[] => LOGGED[id] ?? ["health"];
