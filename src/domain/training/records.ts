import type { LocalizedText, Numeric } from "../records";

export interface Exercise {
  id?: string;
  name?: LocalizedText;
  category?: string | null;
  difficulty?: string | null;
  bodyPart?: string | null;
  target?: string | null;
  secondaryMuscles?: string[] | null;
  equipment?: string | null;
  imageUrl?: string | null;
  gifUrl?: string | null;
  instructions?: unknown;
  description?: LocalizedText;
}

/** One exercise of a person's favourites. */
export interface FavoriteExercise {
  exerciseId?: string;
  exercise?: Exercise | null;
}

/** One planned set. */
export interface SetRow {
  id?: string;
  setNumber?: number;
  weight?: Numeric;
  reps?: Numeric;
  /** Reps in reserve: "0" to "4" or "5+". */
  rir?: string | null;
}

export interface SetTarget {
  weightKg?: Numeric;
  reps?: Numeric;
  rir?: string | null;
}

export interface RoutineExerciseNotes {
  text?: string | null;
  targetWeightKg?: Numeric;
  targetRpe?: Numeric;
  rpe?: Numeric;
  setTargets?: SetTarget[] | null;
}

export interface RepRange {
  min?: Numeric;
  max?: Numeric;
  value?: Numeric;
}

export interface RoutineExercise {
  id?: string;
  localId?: string;
  exerciseId?: string;
  exercise?: Exercise | null;
  /** Stands here where the row comes without its `exercise`. */
  bodyPart?: string | null;
  sets?: Numeric;
  reps?: Numeric | RepRange | Numeric[];
  duration?: Numeric;
  restSeconds?: Numeric;
  notes?: string | RoutineExerciseNotes | null;
  order?: Numeric;
  dayOfWeek?: Numeric;
  supersetGroupId?: string | null;
  /** Sets planned one by one. Sets saved as a list stand in `notes`: read both with `plannedSets`. */
  setRows?: SetRow[] | null;
  local?: boolean;
}

export interface Routine {
  id?: string;
  programId?: string | null;
  program?: { id?: string } | null;
  orderInProgram?: Numeric;
  name?: LocalizedText;
  description?: string | null;
  coverImage?: string | null;
  durationWeeks?: Numeric;
  daysPerWeek?: Numeric;
  sessionNames?: string[] | Record<string, string> | null;
  isTemplate?: boolean;
  assignedToId?: string | null;
  createdById?: string | null;
  /** Where it comes from; one that says "self" can't be deleted from its program. */
  origin?: string | null;
  exercises?: RoutineExercise[] | null;
  /** How many exercises it has, where a program names its days without them. */
  _count?: { exercises?: Numeric } | null;
  /** How many exercises it has, where a list of workouts comes without them. */
  exerciseCount?: Numeric;
  setsCount?: Numeric;
  createdAt?: string;
  updatedAt?: string;
  version?: number;
  local?: boolean;
}

/** A routine that was asked for by its id: it comes with fields that no list of routines has, and no copy on the device. */
export interface SingleRoutine extends Routine {
  createdBy?: unknown;
  supplements?: unknown;
  nutrition?: unknown;
}

export interface Program {
  id?: string;
  title?: LocalizedText;
  description?: string | null;
  coverImage?: string | null;
  visibility?: string | null;
  status?: string | null;
  createdById?: string | null;
  createdBy?: { id?: string; name?: string | null } | null;
  canEdit?: boolean;
  routines?: Routine[] | null;
  /** How many days it has, where a list of programs comes without them. */
  _count?: { routines?: Numeric } | null;
  createdAt?: string;
  updatedAt?: string;
  local?: boolean;
}

/** One set of a workout. A set without `completed` was done. */
export interface LoggedSet {
  reps?: Numeric;
  weight?: Numeric;
  weightKg?: Numeric;
  rpe?: Numeric;
  completed?: boolean;
}

export interface WorkoutLogExercise {
  id?: string;
  exerciseId?: string;
  exercise?: Exercise | null;
  name?: LocalizedText;
  order?: Numeric;
  bodyPart?: string | null;
  secondaryMuscles?: string[] | null;
  sets?: Numeric;
  setData?: LoggedSet[] | null;
  setRows?: LoggedSet[] | null;
}

export interface WorkoutLog {
  id?: string;
  clientId?: string;
  routineId?: string | null;
  routine?: Pick<Routine, "id" | "name"> | null;
  name?: LocalizedText;
  /** The moment of the workout, not only its day. */
  workoutDate?: string | null;
  completedAt?: string | null;
  createdAt?: string | null;
  date?: string | null;
  status?: string | null;
  isCompleted?: boolean | null;
  /** Minutes. */
  duration?: Numeric;
  rating?: Numeric;
  notes?: string | null;
  exercises?: WorkoutLogExercise[] | null;
  local?: boolean;
}

/** One workout in the history of an exercise, with the sets of that exercise alone. */
export interface ExerciseHistoryRow {
  id?: string | number;
  workoutName?: LocalizedText;
  workoutDate?: string | null;
  setRows?: LoggedSet[] | null;
  setData?: LoggedSet[] | null;
}

/** When muscles were last trained: ISO times by recovery group, `lastTrained` also by body part. */
export interface MusculatureStatus {
  lastTrained?: Record<string, string>;
  lastTrainedPrimary?: Record<string, string>;
  lastTrainedSecondary?: Record<string, string>;
}

/** A workout that the server has put together from somebody's wishes. */
export interface WorkoutProposal {
  exercises?: Exercise[] | null;
  setsPerExercise?: Numeric;
  /** It had been put together before, for the same wishes. */
  fromCache?: boolean;
}
