import { failureText } from "@/data/device/failure-text";
import type { LocalizedText } from "@/domain/records";
import { bestsBefore } from "@/domain/training/exercise-history";
import { sessionExerciseName } from "@/domain/training/exercise-name";
import type { WorkoutLog } from "@/domain/training/records";
import { type SessionExercise, sessionPayloadExercises } from "@/domain/training/session";
import type { SummaryExercise } from "@/domain/training/session-summary";
import { workoutMoment } from "@/domain/training/workout-day";
import { createdIdOf } from "@/hooks/core/created-id";
import { usePreviousWorkouts } from "@/hooks/training/recent-workouts";
import type { SessionKeeper, TrainedSoFar } from "@/hooks/training/session-draft";
import { useCreateWorkoutLog } from "@/hooks/training/workout-logs";
import { useI18n } from "@/i18n/provider";
import { now } from "@/platform/clock";
import { randomId } from "@/platform/random";
import { isQueued, isSavedOffline } from "@/sync/queued-write-result";
import { toast } from "@/ui/notices/toast";
import type { WorkoutSessionOutcome } from "./outcome";

// A workout that is finished later than this after its last set had only been forgotten: it ends with that set.
const FORGOTTEN_AFTER_MS = 3_600_000;

function endOf({ lastTickAt }: TrainedSoFar): number {
  const finishedAt = now();
  return lastTickAt && finishedAt - lastTickAt > FORGOTTEN_AFTER_MS ? lastTickAt : finishedAt;
}

interface Finished {
  clientId: string;
  routine: { id?: string | null; name?: LocalizedText };
  title: string;
  draft: SessionKeeper;
}

/**
 * Saves a finished workout once. Its draft is cleared as soon as the log is stored on the phone, and restored if the
 * server refuses the log: then this shows why, and resolves to null.
 */
export function useFinishWorkout({ clientId, routine, title, draft }: Finished) {
  const { t, locale } = useI18n();
  const logs = usePreviousWorkouts();
  const { mutateAsync } = useCreateWorkoutLog();

  const summariesOf = (exercises: readonly SessionExercise[], moment: Date): SummaryExercise[] => {
    const bestOf = bestsBefore(logs, moment);
    return exercises.map((exercise) => ({
      name: sessionExerciseName(exercise, locale),
      exerciseId: exercise.exerciseId,
      bodyPart: exercise.bodyPart || null,
      secondaryMuscles: exercise.secondaryMuscles,
      setRows: exercise.setRows,
      previousBestOneRepMax: bestOf(exercise.exerciseId),
    }));
  };

  return async (trained: TrainedSoFar): Promise<WorkoutSessionOutcome | null> => {
    const { exercises, startedAt } = trained;
    const endedAt = endOf(trained);
    const durationSeconds = Math.max(1, Math.floor((endedAt - startedAt) / 1000));
    const moment = workoutMoment(startedAt, endedAt);
    const workoutDate = moment.toISOString();
    // Calculated before saving, as this workout then counts for the bests itself.
    const stats = { title, durationSeconds, workoutDate, exercises: summariesOf(exercises, moment) };
    const log: WorkoutLog = {
      clientId,
      routineId: routine.id ?? null,
      routine: { id: routine.id ?? undefined, name: routine.name },
      workoutDate,
      isCompleted: true,
      duration: Math.max(1, Math.round(durationSeconds / 60)),
      exercises: sessionPayloadExercises(exercises),
    };
    const entryId = randomId("outbox");
    await draft.handOver({ entryId, workoutDate });
    let answer: unknown;
    try {
      answer = await mutateAsync({ log, entryId, onStored: () => void draft.finish() });
    } catch (error) {
      void draft.goOn();
      const description = failureText(error, "");
      toast.error(t("app.workoutSession.saveError"), description ? { description } : undefined);
      return null;
    }
    // In device-only mode the log may skip the outbox, and `onStored` isn't called: only the response tells that it is
    // stored.
    void draft.finish();
    if (isSavedOffline(answer)) toast.success(t("app.workoutSession.queuedToast"));
    return {
      logId: isQueued(answer) ? null : createdIdOf(answer),
      outboxEntryId: isQueued(answer) ? answer.outboxEntryId : null,
      stats,
      offline: isSavedOffline(answer),
    };
  };
}
