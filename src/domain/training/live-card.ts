import { type Translate, tField } from "@/i18n/translate";
import { now } from "@/platform/clock";
import { numberBlankAsZero, numberOrZero } from "../numbers";
import { isBodyweightEquipment } from "./exercise-taxonomy";
import type { SessionExercise, SessionSetRow } from "./session";
import { DEFAULT_REST_SECONDS } from "./set-maths";
import { formatKilograms } from "./workout-format";

// The card of a running workout for the lock screen, where the phone has such cards.

export const LIVE_WORKOUT_ACTIONS = {
  doneSet: "done-set",
  addRest: "add-rest",
  skipRest: "skip-rest",
  nextExercise: "next-exercise",
} as const;

export const LIVE_WORKOUT_REST_EXTENSION_SECONDS = 15;

const MOST_SET_DOTS = 8;

export interface LiveWorkoutState {
  t: Translate;
  locale: string;
  isRightToLeft: boolean;
  workoutName: string;
  exercises: readonly SessionExercise[];
  activeExerciseIndex: number;
  /** Moments are milliseconds since the epoch. */
  startedAt: number | null;
  restEndsAt: number;
  restTotalSeconds: number;
  isResting: boolean;
}

const isOpen = (set: SessionSetRow) => set.completed !== true;

/** The active exercise, or the next one with something left to do, starting over after the last. */
function currentExerciseIndex(exercises: readonly SessionExercise[], active: number): number {
  const order = exercises.map((_, index) => (active + index) % exercises.length);
  return order.find((index) => exercises[index]?.setRows.some(isOpen)) ?? active;
}

/** The set that the card's "done" checks off. */
export function findLiveWorkoutCurrentSet(
  exercises: readonly SessionExercise[],
  activeExerciseIndex: number,
) {
  const exerciseIndex = currentExerciseIndex(exercises, activeExerciseIndex);
  const exercise = exercises[exerciseIndex];
  const setIndex = exercise?.setRows.findIndex(isOpen) ?? -1;
  return exercise && setIndex >= 0 ? { exerciseKey: exercise.key, exerciseIndex, setIndex } : null;
}

function targetLabel(t: Translate, { equipment }: SessionExercise, set: SessionSetRow | undefined): string {
  const weightKg = isBodyweightEquipment(equipment) ? 0 : numberOrZero(set?.weightKg ?? set?.weight);
  const weight = weightKg > 0 ? formatKilograms(weightKg) : "";
  const reps = String(set?.reps ?? "");
  if (weight && reps) return t("app.workoutSession.setValue", { weight, reps });
  if (reps) return t("app.workoutSession.repsValue", { count: reps });
  return weight && `${weight} ${t("common.kg")}`;
}

/** The card's content for a state. It is also computed in advance for the state after a press of each button. */
function liveContent(state: LiveWorkoutState) {
  const { t, locale, exercises } = state;
  const exerciseIndex = currentExerciseIndex(exercises, state.activeExerciseIndex);
  const exercise = exercises[exerciseIndex];
  if (!exercise || !state.startedAt) return null;

  const sets = exercises.flatMap((one) => one.setRows);
  const done = sets.filter((set) => !isOpen(set)).length;
  const isComplete = sets.length > 0 && done === sets.length;
  const isResting = state.isResting && state.restEndsAt > 0 && !isComplete;
  const { setRows, targetRpe } = exercise;
  const open = setRows.findIndex(isOpen);
  const setIndex = open >= 0 ? open : Math.max(0, setRows.length - 1);

  return {
    mode: isComplete ? "complete" : isResting ? "resting" : "lifting",
    exerciseName: tField(exercise.name, locale) || tField(exercise.exerciseName, locale),
    setLabel: `${t("app.workoutSession.setNumber", { count: setIndex + 1 })} / ${setRows.length}`,
    setShortLabel: `${setIndex + 1}/${setRows.length}`,
    setStates: setRows
      .slice(0, MOST_SET_DOTS)
      .map((set, index) => (!isOpen(set) ? "done" : index === setIndex ? "current" : "pending")),
    targetLabel: targetLabel(t, exercise, setRows[setIndex]),
    rpeLabel: targetRpe ? t("app.workoutSession.targetRpe", { rpe: targetRpe }) : "",
    hasNextExercise: exerciseIndex < exercises.length - 1,
    completeDetail: t("app.workoutSession.setsDone", { done, total: sets.length }),
    restDurationSeconds: isResting ? Math.max(1, state.restTotalSeconds) : 0,
  } as const;
}

/** Predicts the session's state after an action of the card; null if the action doesn't apply. */
export function predictLiveWorkoutInput(
  state: LiveWorkoutState,
  action: string,
  at = now(),
): LiveWorkoutState | null {
  const { exercises, activeExerciseIndex } = state;
  const current = findLiveWorkoutCurrentSet(exercises, activeExerciseIndex);

  if (action === LIVE_WORKOUT_ACTIONS.doneSet) {
    const exercise = current && exercises[current.exerciseIndex];
    if (!exercise) return null;
    const setRows = exercise.setRows.map((set, index) =>
      index === current.setIndex ? { ...set, completed: true } : set,
    );
    const restTotalSeconds = numberOrZero(exercise.restSeconds) || DEFAULT_REST_SECONDS;
    const isResting = setRows.some(isOpen);
    return {
      ...state,
      exercises: exercises.map((one) => (one === exercise ? { ...exercise, setRows } : one)),
      activeExerciseIndex: current.exerciseIndex,
      isResting,
      restEndsAt: isResting ? at + restTotalSeconds * 1000 : 0,
      restTotalSeconds,
    };
  }
  if (action === LIVE_WORKOUT_ACTIONS.addRest && state.isResting) {
    const added = LIVE_WORKOUT_REST_EXTENSION_SECONDS;
    return {
      ...state,
      restEndsAt: Math.max(numberBlankAsZero(state.restEndsAt) ?? 0, at) + added * 1000,
      restTotalSeconds: state.restTotalSeconds + added,
    };
  }
  if (action === LIVE_WORKOUT_ACTIONS.skipRest) return { ...state, isResting: false, restEndsAt: 0 };
  if (action === LIVE_WORKOUT_ACTIONS.nextExercise) {
    const next = (current?.exerciseIndex ?? activeExerciseIndex) + 1;
    return { ...state, activeExerciseIndex: Math.max(0, Math.min(next, exercises.length - 1)) };
  }
  return null;
}

/** The card's content, or null without a running workout. */
export function buildLiveWorkoutActivityProps(state: LiveWorkoutState) {
  const content = liveContent(state);
  if (!content || !state.startedAt) return null;
  const { t } = state;
  const after = (action: string) => {
    const predicted = predictLiveWorkoutInput(state, action);
    return predicted && liveContent(predicted);
  };
  const isResting = content.mode === "resting";
  return {
    ...content,
    isRightToLeft: Boolean(state.isRightToLeft),
    workoutName: state.workoutName || "",
    restLabel: t("app.workoutSession.rest"),
    doneLabel: t("app.workoutSession.done"),
    skipLabel: t("app.workoutSession.skipRest"),
    nextExerciseLabel: t("app.workoutSession.nextExercise"),
    upNextLabel: t("app.workoutSession.upNext"),
    completeTitle: t("app.workoutSession.finish"),
    restExtensionLabel: `+${LIVE_WORKOUT_REST_EXTENSION_SECONDS}`,
    startedAt: state.startedAt,
    restEndsAt: isResting ? state.restEndsAt : 0,
    restStartedAt: isResting ? state.restEndsAt - content.restDurationSeconds * 1000 : 0,
    pressResults: {
      [LIVE_WORKOUT_ACTIONS.doneSet]:
        content.mode === "complete" ? null : after(LIVE_WORKOUT_ACTIONS.doneSet),
      [LIVE_WORKOUT_ACTIONS.nextExercise]: content.hasNextExercise
        ? after(LIVE_WORKOUT_ACTIONS.nextExercise)
        : null,
    },
  };
}

export type LiveWorkoutActivityProps = NonNullable<ReturnType<typeof buildLiveWorkoutActivityProps>>;
