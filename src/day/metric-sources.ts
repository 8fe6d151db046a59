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

/** Where the figures of a metric may come from. Until all of these were read, nobody can say that there is none. */
export const sourcesOf = (id: DayMetricId): readonly MetricSource[] => LOGGED[id] ?? ["health"];
