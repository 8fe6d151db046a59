import { parseDayKey, parseTimestamp } from "./dates";
import { mergeDailyLogNotes, readDailyLogNotesObject } from "./day/day-notes";
import type {
  ActivityEntry,
  DailyLog,
  DailyLogNotes,
  DrinkEntry,
  LifestyleMetrics,
  Measurement,
} from "./day/records";
import { numberOrZero } from "./numbers";
import type { LoggedFood, MealLog } from "./nutrition/records";
import { asArray, localizedName } from "./replies";
import type {
  LoggedSet,
  Program,
  Routine,
  RoutineExercise,
  SetRow,
  WorkoutLog,
  WorkoutLogExercise,
} from "./training/records";
import { hasValue, isObject } from "./values";

// Compares records by what was entered. Server and phone add times and ids, embed copies of foods and exercises, and
// order the fields differently: none of that makes it another record.

/** Normalises a value for comparison; undefined if nothing was entered. */
type Normaliser = (value: unknown) => unknown;

const plain: Normaliser = (value) => {
  if (!hasValue(value)) return undefined;
  // 70.5 may come back as "70.50".
  return typeof value === "string" && /^-?\d+(\.\d+)?$/.test(value) ? Number(value) : value;
};

/** For values without a table of their own: compares everything but the order of the fields. */
const whole: Normaliser = (value) => {
  if (Array.isArray(value)) return value.map(whole);
  if (!isObject(value)) return plain(value);
  return Object.keys(value)
    .sort()
    .map((field) => [field, whole(value[field])]);
};

/** What server and phone add to a record. */
type Added = "id" | "localId" | "clientId" | "createdById" | "status" | "createdAt" | "updatedAt" | "local";

/**
 * Compares all fields but those in `LeftOut`. The type requires each one: records that differ only in a forgotten field
 * would count as equal.
 */
const fields =
  <Item, LeftOut extends string = never>(
    table: Record<Exclude<keyof Item, LeftOut>, Normaliser>,
  ): Normaliser =>
  (value) => {
    if (!isObject(value)) return undefined;
    const found = Object.entries<Normaliser>(table).flatMap(([field, normalise]) => {
      const entered = normalise(value[field]);
      return entered === undefined ? [] : [[field, entered]];
    });
    return found.length > 0 ? found : undefined;
  };

const list =
  (normalise: Normaliser): Normaliser =>
  (value) =>
    Array.isArray(value) && value.length > 0 ? value.map(normalise) : undefined;

/** A list whose order doesn't matter. */
const unorderedList =
  (normalise: Normaliser): Normaliser =>
  (value) =>
    (list(normalise)(value) as unknown[] | undefined)?.map((item) => JSON.stringify(item)).sort();

const dayNotes = fields<DailyLogNotes>({
  textNote: plain,
  workoutDone: whole,
  mealsFollowed: whole,
  drinksCount: whole,
  coffeeCups: plain,
  feelTags: unorderedList(plain),
  feelNote: plain,
  mindfulMinutes: plain,
  cycle: whole,
  activities: unorderedList(
    fields<ActivityEntry, "met">({
      id: plain,
      nameKey: plain,
      durationMin: plain,
      kcal: plain,
      loggedAt: plain,
    }),
  ),
  drinks: unorderedList(
    fields<DrinkEntry>({ id: plain, liters: plain, loggedAt: plain, option: plain, cups: plain }),
  ),
});

const macros = { calories: plain, protein: plain, carbs: plain, fat: plain };

const dailyLog = fields<DailyLog, Added | "logDate" | "date" | "trainerNote">({
  lifestyleMetrics: fields<LifestyleMetrics>({
    energyLevel: plain,
    sleepHours: plain,
    moodScore: plain,
    waterLiters: plain,
    steps: plain,
    stressLevel: plain,
    notes: (text) => dayNotes(readDailyLogNotesObject(mergeDailyLogNotes(text))),
  }),
  mealLogs: unorderedList(
    fields<MealLog, Added | "loggedAt">({
      mealTiming: plain,
      notes: plain,
      foods: unorderedList(
        fields<LoggedFood, Added | "food">({
          ...macros,
          foodId: plain,
          quantity: plain,
          unit: plain,
          notes: plain,
        }),
      ),
    }),
  ),
});

const loggedSets = list(
  fields<LoggedSet>({ reps: plain, weight: plain, weightKg: plain, rpe: plain, completed: plain }),
);

/** Fields that a row copies from its exercise. */
type Repeated = "exercise" | "name" | "bodyPart" | "secondaryMuscles";

const doneWorkout = fields<WorkoutLog, Added | "routineId" | "routine" | "completedAt" | "date">({
  name: whole,
  workoutDate: (date) => parseTimestamp(date)?.getTime(),
  isCompleted: plain,
  duration: plain,
  rating: plain,
  notes: plain,
  exercises: list(
    fields<WorkoutLogExercise, Added | "order" | Repeated>({
      exerciseId: plain,
      sets: whole,
      setData: loggedSets,
      setRows: loggedSets,
    }),
  ),
});

/** The phone stores date and completion in `date` and `status`. */
const workoutLog: Normaliser = (log) =>
  isObject(log) &&
  doneWorkout({
    ...log,
    workoutDate: log.workoutDate ?? log.date,
    isCompleted: log.isCompleted === true || log.status === "completed",
  });

const measurement = fields<Measurement, Added | "photos">({
  date: parseDayKey,
  weight: plain,
  weightKg: plain,
  height: plain,
  bodyFat: plain,
  neck: plain,
  shoulders: plain,
  chest: plain,
  arms: plain,
  waist: plain,
  hips: plain,
  thighs: plain,
  calves: plain,
  notes: plain,
});

const setRows = list(fields<SetRow, Added | "setNumber">({ weight: plain, reps: plain, rir: plain }));

const exerciseRow = fields<RoutineExercise, Added | "order" | Repeated>({
  exerciseId: plain,
  sets: plain,
  reps: whole,
  duration: plain,
  restSeconds: plain,
  notes: whole,
  dayOfWeek: plain,
  supersetGroupId: plain,
  setRows,
});

/** Compares supersets by the rows they join, not by their ids. A row without `sets` has as many as its `setRows`. */
const exerciseRows: Normaliser = (rows) => {
  if (!Array.isArray(rows)) return undefined;
  const inOrder = rows.filter(isObject).sort((a, b) => numberOrZero(a.order) - numberOrZero(b.order));
  const groups = inOrder.map(({ supersetGroupId }) => supersetGroupId);
  const alike = inOrder.map((row) => ({
    ...row,
    exerciseId: row.exerciseId || (isObject(row.exercise) ? row.exercise.id : undefined),
    sets: numberOrZero(row.sets) || asArray(row.setRows as SetRow[]).length || 1,
    supersetGroupId: row.supersetGroupId && groups.indexOf(row.supersetGroupId),
  }));
  return list(exerciseRow)(alike);
};

/** A name may be stored by language or as plain text. */
const name: Normaliser = (value) => plain(localizedName(value));

type Counts = "_count" | "exerciseCount" | "setsCount" | "version";
type Place = "program" | "orderInProgram" | "isTemplate" | "assignedToId" | "origin";

const routine = fields<Routine, Added | Counts | Place>({
  name,
  description: plain,
  coverImage: plain,
  durationWeeks: plain,
  daysPerWeek: plain,
  sessionNames: whole,
  programId: plain,
  exercises: exerciseRows,
});

const program = fields<Program, Added | "createdBy" | "canEdit" | "visibility" | "routines" | "_count">({
  title: name,
  description: plain,
  coverImage: plain,
});

const ENTERED = { dailyLog, workoutLog, measurement, program, routine, health: whole };

/** Whether two records hold the same entries. */
export const haveSameEntries = (collection: keyof typeof ENTERED, one: unknown, other: unknown): boolean =>
  JSON.stringify(ENTERED[collection](one)) === JSON.stringify(ENTERED[collection](other));
