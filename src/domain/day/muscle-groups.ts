import { parseTimestamp } from "../dates";
import { asArray } from "../replies";
import type { MusculatureStatus } from "../training/records";

/** The muscle groups whose recovery is tracked. Each is also a body part of the exercise library. */
export const MUSCLE_GROUPS = [
  "chest",
  "back",
  "shoulders",
  "upper arms",
  "lower arms",
  "upper legs",
  "lower legs",
  "waist",
  "neck",
  "cardio",
] as const;

export type RecoveryGroup = (typeof MUSCLE_GROUPS)[number];

const MUSCLES: Record<RecoveryGroup, readonly string[]> = {
  "upper legs": [
    "legs",
    "quadriceps",
    "quads",
    "hamstrings",
    "glutes",
    "hip flexors",
    "inner thighs",
    "groin",
    "adductors",
    "abductors",
  ],
  "lower legs": ["calves", "soleus", "shins", "ankles", "ankle stabilizers", "feet"],
  "upper arms": ["triceps", "biceps", "brachialis"],
  "lower arms": ["forearms", "wrists", "wrist extensors", "wrist flexors", "hands", "grip muscles"],
  shoulders: ["deltoids", "delts", "rear deltoids", "rotator cuff"],
  back: ["lower back", "upper back", "rhomboids", "trapezius", "traps", "latissimus dorsi", "lats"],
  chest: ["upper chest"],
  waist: ["core", "abs", "abdominals", "lower abs", "obliques"],
  neck: ["sternocleidomastoid"],
  cardio: [],
};

const GROUP_OF = new Map<string, RecoveryGroup>(
  MUSCLE_GROUPS.flatMap((group) => [group, ...MUSCLES[group]].map((name) => [name, group] as const)),
);

/** The group of a muscle or body part; null for a name that belongs to none. */
export const recoveryGroup = (name: unknown): RecoveryGroup | null =>
  typeof name === "string" ? (GROUP_OF.get(name.trim().toLowerCase()) ?? null) : null;

export interface TrainedWorkout {
  workoutDate?: unknown;
  exercises?: readonly { bodyPart?: string | null; secondaryMuscles?: readonly string[] | null }[] | null;
}

/** When each muscle was last trained, from completed workouts in any order. */
export function buildMusculatureStatus(
  workouts: readonly TrainedWorkout[] | null,
): Required<MusculatureStatus> {
  const status = { lastTrained: {}, lastTrainedPrimary: {}, lastTrainedSecondary: {} };
  const newestFirst = asArray(workouts)
    .flatMap((workout) => {
      const moment = parseTimestamp(workout?.workoutDate);
      return moment ? [{ moment, exercises: asArray(workout.exercises) }] : [];
    })
    .sort((a, b) => b.moment.getTime() - a.moment.getTime());

  for (const { moment, exercises } of newestFirst) {
    const time = moment.toISOString();
    const note = (times: Record<string, string>, name: string | null | undefined) => {
      if (name) times[name] ??= time;
    };
    for (const exercise of exercises) {
      const primary = recoveryGroup(exercise?.bodyPart);
      const secondary = asArray(exercise?.secondaryMuscles).map(recoveryGroup);
      note(status.lastTrained, exercise?.bodyPart);
      note(status.lastTrainedPrimary, primary);
      for (const group of secondary) note(status.lastTrainedSecondary, group);
      for (const group of [primary, ...secondary]) note(status.lastTrained, group);
    }
  }
  return status;
}

/** Merges two statuses: for each muscle the later time. */
export function mergeMusculature(one: MusculatureStatus, other: MusculatureStatus): MusculatureStatus {
  const joined = (field: keyof MusculatureStatus) => {
    const times = { ...one[field] };
    for (const [name, time] of Object.entries(other[field] ?? {})) {
      const known = times[name];
      if (!known || known < time) times[name] = time;
    }
    return times;
  };
  return {
    lastTrained: joined("lastTrained"),
    lastTrainedPrimary: joined("lastTrainedPrimary"),
    lastTrainedSecondary: joined("lastTrainedSecondary"),
  };
}
