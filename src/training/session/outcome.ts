import type { WorkoutSummaryStats } from "@/domain/training/session-summary";

/** How a workout ended. */
export interface WorkoutSessionOutcome {
  /** Null while the log is queued: `outboxEntryId` identifies it then. */
  logId: string | null;
  outboxEntryId?: string | null;
  stats: WorkoutSummaryStats | null;
  /** The log is queued until there is a connection. */
  offline: boolean;
}

export interface WorkoutRating {
  rating: number;
  stats: WorkoutSummaryStats | null;
  offline: boolean;
  logId?: string | null;
}
