import type { ProgressRange } from "@/domain/day/progress-sections";
import type { MeasurementDay } from "@/domain/health/measurement-days";
import type { ProgressView } from "@/domain/health/progress";
import type { WorkoutLog } from "@/domain/training/records";

/** What a client can start from their own progress. */
export interface ProgressActions {
  onLogWeight?: () => void;
  onLogMeasurement?: () => void;
  onAddPhoto?: () => void;
  onStartWorkout?: () => void;
  onQuickLog?: () => void;
}

/** A coach reads; only clients change their figures. */
export type ProgressVariant = "client" | "coach";

/** What every section of the progress screen gets. */
export interface ProgressSectionProps extends ProgressActions {
  /** One entry a day, newest first. */
  measurements: readonly MeasurementDay[];
  workoutLogs: readonly WorkoutLog[];
  summary: ProgressView["summary"];
  rangeKey: ProgressRange;
  onRangeChange: (range: ProgressRange) => void;
  dateLocale: string;
  /** From the client's own profile; a coach's view has none. */
  heightCm?: number | null;
  clientId?: string;
  variant?: ProgressVariant;
}
