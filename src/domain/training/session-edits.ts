import { isUnreadable } from "../numbers";
import type { LocalizedText } from "../records";
import { exerciseThumbnail } from "./exercise-pictures";
import { isBodyweightEquipment } from "./exercise-taxonomy";
import type { Exercise } from "./records";
import type { SessionExercise, SessionSetRow } from "./session";

// Edits of a running session. Each returns a new list, in which unchanged objects keep their identity.

type Exercises = readonly SessionExercise[];

/** The values that a set's input fields change. */
export type SetPatch = Partial<Pick<SessionSetRow, "reps" | "weight" | "weightKg">>;

const withSets = (exercises: Exercises, key: string, change: (sets: SessionSetRow[]) => SessionSetRow[]) =>
  exercises.map((exercise) =>
    exercise.key === key ? { ...exercise, setRows: change(exercise.setRows) } : exercise,
  );

export const withSetChanged = (
  exercises: Exercises,
  key: string,
  at: number,
  patch: Partial<SessionSetRow>,
) =>
  withSets(exercises, key, (sets) => sets.map((set, index) => (index === at ? { ...set, ...patch } : set)));

/** The new set repeats the last one. */
export const withSetAdded = (exercises: Exercises, key: string) =>
  withSets(exercises, key, (sets) => {
    const last = sets.at(-1);
    const weight = last?.weightKg ?? last?.weight ?? "";
    const localId = `set-${key}-${sets.length}-${sets.length + 1}`;
    const reps = last?.reps ?? "";
    return [...sets, { localId, reps, weightKg: weight, weight, rpe: null, completed: false }];
  });

export const withLastSetRemoved = (exercises: Exercises, key: string) =>
  withSets(exercises, key, (sets) => sets.slice(0, -1));

/** Replaces a planned exercise by another one; rest, targets and sets stay. */
export const withExerciseSwapped = (
  exercises: Exercises,
  key: string,
  picked: Exercise,
  exerciseName: LocalizedText,
) =>
  exercises.map((exercise): SessionExercise => {
    if (exercise.key !== key || !picked.id) return exercise;
    const thumbnail = exerciseThumbnail(picked);
    return {
      ...exercise,
      exerciseId: picked.id,
      exerciseName,
      name: picked.name ?? exerciseName,
      bodyPart: picked.bodyPart ?? "",
      secondaryMuscles: Array.isArray(picked.secondaryMuscles) ? picked.secondaryMuscles : [],
      equipment: picked.equipment ?? "",
      thumbnail,
      thumbnailUrl: thumbnail,
      animationUrl: picked.gifUrl ?? null,
    };
  });

/** Clears the weights of body-weight exercises: their rows don't show any, so none may be logged. */
export const withoutHiddenWeights = (exercises: Exercises) =>
  exercises.map((exercise) =>
    isBodyweightEquipment(exercise.equipment)
      ? { ...exercise, setRows: exercise.setRows.map((set) => ({ ...set, weightKg: "", weight: "" })) }
      : exercise,
  );

/** The first exercise with an invalid number in a field; -1 for none. */
export const unreadableExerciseIndex = (exercises: Exercises): number =>
  exercises.findIndex(({ setRows }) =>
    setRows.some(({ reps, weightKg }) => isUnreadable(reps) || isUnreadable(weightKg)),
  );

/** Whether any weight or repetitions differ from the plan, and so were typed. */
export const hasTypedValues = (exercises: Exercises, planned: Exercises): boolean =>
  exercises.some(({ key, setRows }) => {
    const plan = planned.find((exercise) => exercise.key === key)?.setRows ?? [];
    return setRows.some((set, index) => {
      // An added set began as a copy of the last one.
      const before = plan[index] ?? plan.at(-1);
      return before && (set.reps !== before.reps || set.weightKg !== before.weightKg);
    });
  });

/** The exercise at which to resume a workout: the last one with a done set, or the one after it if that is complete. */
export function exerciseIndexToResume(exercises: Exercises): number {
  const last = exercises.findLastIndex(({ setRows }) => setRows.some(isDone));
  const exercise = exercises[last];
  if (!exercise) return 0;
  return exercise.setRows.every(isDone) ? Math.min(last + 1, exercises.length - 1) : last;
}

const isDone = ({ completed }: SessionSetRow): boolean => completed;

export const areAllSetsDone = (exercises: Exercises): boolean =>
  exercises.some(({ setRows }) => setRows.length > 0) &&
  exercises.every(({ setRows }) => setRows.every(isDone));
