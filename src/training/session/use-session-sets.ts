import { useState } from "react";
import { numberOrZero } from "@/domain/numbers";
import { EXERCISE_CARDIO_BODY_PART, normalised } from "@/domain/training/exercise-taxonomy";
import type { SessionExercise } from "@/domain/training/session";
import {
  areAllSetsDone,
  type SetPatch,
  withLastSetRemoved,
  withSetAdded,
  withSetChanged,
} from "@/domain/training/session-edits";
import { DEFAULT_REST_SECONDS, sessionTotals } from "@/domain/training/set-maths";
import { restControls } from "@/hooks/training/rest-timer";
import type { TrainedSoFar } from "@/hooks/training/session-draft";
import { useI18n } from "@/i18n/provider";
import { now } from "@/platform/clock";
import { toast } from "@/ui/notices/toast";
import { useDelayedSteps } from "./use-delayed-steps";

const NEXT_EXERCISE_AFTER_MS = 450;
const CELEBRATION_AFTER_MS = 350;
// If the first set is checked later than this, the workout begins with that set instead of its opening.
const BEGINS_LATER_AFTER_MS = 3 * 3_600_000;

interface Steps {
  onExerciseDone: (index: number) => void;
  onAllDone: () => void;
}

/**
 * The sets of a workout in progress. Checking one starts the rest; the last one of an exercise opens the next exercise.
 */
export function useSessionSets(begun: TrainedSoFar, { onExerciseDone, onAllDone }: Steps) {
  const { t } = useI18n();
  const [trained, setTrained] = useState(begun);
  const { exercises } = trained;
  const setExercises = (change: (all: SessionExercise[]) => SessionExercise[]) =>
    setTrained((last) => ({ ...last, exercises: change(last.exercises) }));
  const { after, cancel } = useDelayedSteps();

  const toggleSet = (key: string, setIndex: number) => {
    const index = exercises.findIndex((exercise) => exercise.key === key);
    const exercise = exercises[index];
    const set = exercise?.setRows[setIndex];
    if (!exercise || !set) return;
    cancel();
    const change = { completed: !set.completed };
    setExercises((all) => withSetChanged(all, key, setIndex, change));
    if (set.completed) return;
    const lastTickAt = now();
    // A ride of hours is one set, ticked at its end.
    const isCardio = normalised(exercise.bodyPart) === EXERCISE_CARDIO_BODY_PART;
    const isLate = !isCardio && lastTickAt - begun.startedAt > BEGINS_LATER_AFTER_MS;
    const isFirst = sessionTotals(exercises).loggedSets === 0;
    setTrained((last) => ({
      ...last,
      lastTickAt,
      ...(isFirst && { startedAt: isLate ? lastTickAt : begun.startedAt }),
    }));
    if (exercise.setRows.some((other) => other !== set && !other.completed)) {
      restControls.start(numberOrZero(exercise.restSeconds) || DEFAULT_REST_SECONDS);
      return;
    }
    restControls.end();
    if (index < exercises.length - 1) after(NEXT_EXERCISE_AFTER_MS, () => onExerciseDone(index));
    if (areAllSetsDone(withSetChanged(exercises, key, setIndex, change)))
      after(CELEBRATION_AFTER_MS, onAllDone);
  };

  return {
    trained,
    setExercises,
    cancelSteps: cancel,
    toggleSet,
    changeSet: (key: string, setIndex: number, patch: SetPatch) =>
      setExercises((all) => withSetChanged(all, key, setIndex, patch)),
    addSet: (key: string) => {
      cancel();
      setExercises((all) => withSetAdded(all, key));
    },
    removeSet: (key: string) => {
      const sets = exercises.find((exercise) => exercise.key === key)?.setRows ?? [];
      if (sets.length <= 1) return;
      if (sets.at(-1)?.completed) toast.error(t("app.workoutSession.removeLoggedSet"));
      else setExercises((all) => withLastSetRemoved(all, key));
    },
  };
}
