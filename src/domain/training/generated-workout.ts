import { numberOrZero } from "../numbers";
import { listNamed, type Reply, unwrap } from "../replies";
import { BODYWEIGHT_EQUIPMENT } from "./exercise-taxonomy";
import { recordsIn } from "./lists";
import type { Exercise, WorkoutProposal } from "./records";

const EXERCISES = 7;
const SETS = 3;

/** The equipment to choose for a workout at home; body weight is always included. */
export const HOME_WORKOUT_EQUIPMENT = [
  "band",
  "dumbbell",
  "kettlebell",
  "stability ball",
  "medicine ball",
  "bosu ball",
  "wheel roller",
] as const;

export interface WorkoutWishes {
  bodyParts: readonly string[];
  atHome: boolean;
  equipment: readonly string[];
}

export const workoutRequest = ({ bodyParts, atHome, equipment }: WorkoutWishes) => ({
  bodyParts,
  ...(atHome && { equipment: [BODYWEIGHT_EQUIPMENT, ...equipment], atHome: true }),
  count: EXERCISES,
  setsPerExercise: SETS,
});

export interface GeneratedWorkout {
  exercises: Exercise[];
  setsPerExercise: number;
  /** The server has cached them from an equal request. */
  fromCache: boolean;
}

export function readGeneratedWorkout(reply: Reply<Exercise[] | WorkoutProposal>): GeneratedWorkout {
  const proposal = unwrap<Exercise[] | WorkoutProposal>(reply);
  const { setsPerExercise, fromCache }: WorkoutProposal = Array.isArray(proposal) ? {} : (proposal ?? {});
  return {
    exercises: recordsIn(listNamed(proposal, "exercises")),
    setsPerExercise: numberOrZero(setsPerExercise) || SETS,
    fromCache: fromCache === true,
  };
}
