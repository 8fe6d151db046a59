import { buildWeeklyWorkoutSeries, buildWeightSeries } from "@/domain/day/progress-series";
import { numberFormatFor } from "@/domain/formatters";
import { type ClientProgress, progressView } from "@/domain/health/progress";
import { enteredNumber, numberOrZero } from "@/domain/numbers";
import { asArray, type Reply, statsPayload } from "@/domain/replies";
import { resolveComplianceRate } from "@/domain/staff/client-texts";
import type { CoachClient } from "@/domain/staff/records";

const NONE = "—";

/** A client's figures on training and weight. Until their progress is loaded, those in the list of clients are used. */
export function overviewFigures(
  client: CoachClient,
  reply: Reply<Partial<ClientProgress>>,
  language: string,
) {
  const hasProgress = reply !== undefined && reply !== null;
  const { summary, workoutLogs } = statsPayload(reply);
  const { workoutsCompleted, workoutsTotal } = hasProgress ? (summary ?? {}) : client;
  const total = numberOrZero(workoutsTotal);
  const count = numberOrZero(summary?.workoutCount);
  const latest = enteredNumber(summary?.latestWeight ?? null);
  // One entry a day: a second one has corrected the first.
  const weights = buildWeightSeries(progressView(reply).measurements, language).values;
  const weeks = buildWeeklyWorkoutSeries(workoutLogs).values;
  return {
    compliance: resolveComplianceRate(summary, client, hasProgress),
    workouts: total > 0 ? `${numberOrZero(workoutsCompleted)}/${total}` : count > 0 ? String(count) : NONE,
    weight: latest === null ? NONE : numberFormatFor(language, { decimals: 1 }).format(latest),
    weeks: weeks.some((done) => done > 0) ? weeks : null,
    weights: weights.length > 1 ? weights : null,
    latestWorkouts: asArray(workoutLogs)
      .filter(({ isCompleted }) => isCompleted !== false)
      .slice(0, 5),
  };
}
