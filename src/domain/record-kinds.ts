import { parseDayKey, parseTimestamp } from "./dates";
import type {
  ActivityEntry,
  CycleDay,
  DailyLog,
  DailyLogNotes,
  DrinkEntry,
  LifestyleMetrics,
  Measurement,
  ProgressPhoto,
} from "./day/records";
import type { HealthDay, SleepStage } from "./health/records";
import type { Food, LoggedFood, MealLog } from "./nutrition/records";
import type { Numeric } from "./records";
import type {
  Exercise,
  LoggedSet,
  Program,
  RepRange,
  Routine,
  RoutineExercise,
  RoutineExerciseNotes,
  SetRow,
  SetTarget,
  WorkoutLog,
  WorkoutLogExercise,
} from "./training/records";
import { isObject } from "./values";

// Schemas for records imported from a file, where a value of the wrong type would crash a screen. They repeat the types
// in the `records.ts` files for everything that the device stores.

/** Validates a field: returns its value, converted if need be, or undefined if it has the wrong type. */
export interface Kind<Value> {
  (value: unknown): unknown;
  /** A phantom field, never set: it keeps a kind for texts from being used for a field that may hold numbers. */
  readonly fits?: (value: Value) => Value;
}

/** The type of a field without null, which every kind accepts. A union of string literals counts as string. */
type Held<Value> = Value extends null | undefined
  ? never
  : Value extends string
    ? string
    : Value extends readonly (infer Item)[]
      ? Held<Item>[]
      : string extends keyof Value
        ? Record<string, Held<Value[keyof Value]>>
        : Value;

export type Kinds<Item> = { [Field in keyof Required<Item>]: Kind<Held<Item[Field]>> };

interface Types {
  string: string;
  number: number;
  boolean: boolean;
}
const ifType =
  <Name extends keyof Types>(type: Name): Kind<Types[Name]> =>
  (value) =>
    value === null || typeof value === type ? value : undefined;

const whatever: Kind<unknown> = (value) => value;
const number = ifType("number");
const flag = ifType("boolean");
const words = ifType("string");
const text: Kind<string> = (value) => (typeof value === "number" ? String(value) : words(value));

/** Uses the first kind that accepts the value. */
const either =
  <Values extends unknown[]>(
    ...kinds: { [Index in keyof Values]: Kind<Values[Index]> }
  ): Kind<Values[number]> =>
  (value) => {
    for (const kind of kinds) {
      const found = kind(value);
      if (found !== undefined) return found;
    }
    return undefined;
  };
const numeric = either(number, words);
/** A date, with or without a time. */
const moment: Kind<string> = (value) =>
  !value || parseDayKey(value) || parseTimestamp(value) ? words(value) : undefined;

/** Drops invalid items only, not the whole list. */
const listOf =
  <Item>(kind: Kind<Item>): Kind<Item[]> =>
  (value) =>
    value === null
      ? null
      : Array.isArray(value)
        ? value.map(kind).filter((item) => item !== undefined && item !== null)
        : undefined;

const withKinds =
  <Item>(kindOf: (field: string) => (value: unknown) => unknown): Kind<Item> =>
  (value) => {
    if (value === null) return null;
    if (!isObject(value) || Array.isArray(value)) return undefined;
    const fields = Object.entries(value).map(([field, content]) => [field, kindOf(field)(content)]);
    return Object.fromEntries(fields.filter(([, content]) => content !== undefined));
  };

const mapOf = <Item>(kind: Kind<Item>): Kind<Record<string, Item>> => withKinds(() => kind);
/** Fields that no table knows stay as they are. */
const record = <Item>(kinds: Kinds<Item>): Kind<Item> =>
  withKinds((field) => (Object.hasOwn(kinds, field) ? kinds[field as keyof Item] : whatever));

const localized = either(text, mapOf(text));

const exercise = record<Exercise>({
  id: text,
  name: localized,
  category: text,
  difficulty: text,
  bodyPart: text,
  target: text,
  secondaryMuscles: listOf(text),
  equipment: text,
  imageUrl: text,
  gifUrl: text,
  instructions: whatever,
  description: localized,
});

const macros = { calories: numeric, protein: numeric, carbs: numeric, fat: numeric };

const food = record<Food>({
  ...macros,
  id: text,
  name: localized,
  brandName: text,
  servingSize: numeric,
  servingUnit: text,
  fiber: numeric,
  sugar: numeric,
  sodium: numeric,
  category: text,
  imageUrl: text,
  barcode: text,
  sourceType: text,
  isVerified: flag,
  createdById: either(number, text),
  status: text,
  reviewStatus: text,
  flagReason: text,
  flaggedAt: text,
  locale: text,
  dietaryType: whatever,
  keywords: text,
  displayName: text,
});

const loggedFood = record<LoggedFood>({
  ...macros,
  id: text,
  foodId: text,
  food,
  quantity: numeric,
  unit: text,
  notes: text,
});

const mealLog = record<MealLog>({
  id: text,
  mealTiming: text,
  notes: text,
  status: text,
  loggedAt: moment,
  createdAt: moment,
  foods: listOf(loggedFood),
  local: flag,
});

const dayNotes = record<DailyLogNotes>({
  textNote: text,
  workoutDone: whatever,
  mealsFollowed: whatever,
  drinksCount: whatever,
  coffeeCups: numeric,
  feelTags: listOf(text),
  feelNote: text,
  mindfulMinutes: numeric,
  cycle: record<CycleDay>({ period: flag, flow: text }),
  activities: listOf(
    record<ActivityEntry>({
      id: text,
      nameKey: text,
      met: numeric,
      durationMin: numeric,
      kcal: numeric,
      loggedAt: moment,
    }),
  ),
  drinks: listOf(
    record<DrinkEntry>({ id: text, liters: numeric, loggedAt: moment, option: text, cups: numeric }),
  ),
});

/** The notes of a day are stored as JSON text. */
const dayNotesText: Kind<string> = (value) => {
  if (typeof value !== "string" || !value.startsWith("{")) return text(value);
  try {
    const notes = JSON.parse(value);
    const readable = JSON.stringify(dayNotes(notes));
    return readable === JSON.stringify(notes) ? value : readable;
  } catch {
    return value;
  }
};

const dailyLog = record<DailyLog>({
  id: text,
  logDate: moment,
  date: moment,
  trainerNote: text,
  lifestyleMetrics: record<LifestyleMetrics>({
    energyLevel: numeric,
    sleepHours: numeric,
    moodScore: numeric,
    waterLiters: numeric,
    steps: numeric,
    stressLevel: numeric,
    notes: dayNotesText,
  }),
  mealLogs: listOf(mealLog),
  local: flag,
  updatedAt: moment,
});

const loggedSets = listOf(
  record<LoggedSet>({ reps: numeric, weight: numeric, weightKg: numeric, rpe: numeric, completed: flag }),
);

const workoutLog = record<WorkoutLog>({
  id: text,
  clientId: text,
  routineId: text,
  routine: record<Pick<Routine, "id" | "name">>({ id: text, name: localized }),
  name: localized,
  workoutDate: moment,
  completedAt: moment,
  createdAt: moment,
  date: moment,
  status: text,
  isCompleted: flag,
  duration: numeric,
  rating: numeric,
  notes: text,
  exercises: listOf(
    record<WorkoutLogExercise>({
      id: text,
      exerciseId: text,
      exercise,
      name: localized,
      order: numeric,
      bodyPart: text,
      secondaryMuscles: listOf(text),
      sets: numeric,
      setData: loggedSets,
      setRows: loggedSets,
    }),
  ),
  local: flag,
});

const measurement = record<Measurement>({
  id: text,
  clientId: text,
  date: moment,
  weight: numeric,
  weightKg: numeric,
  height: numeric,
  bodyFat: numeric,
  neck: numeric,
  shoulders: numeric,
  chest: numeric,
  arms: numeric,
  waist: numeric,
  hips: numeric,
  thighs: numeric,
  calves: numeric,
  notes: text,
  photos: listOf(
    record<ProgressPhoto>({ id: text, url: text, angle: text, caption: text, uploadedAt: moment }),
  ),
  createdAt: moment,
  updatedAt: moment,
  local: flag,
});

const routineExercise = record<RoutineExercise>({
  id: text,
  localId: text,
  exerciseId: text,
  exercise,
  bodyPart: text,
  sets: numeric,
  reps: either(numeric, listOf(numeric), record<RepRange>({ min: numeric, max: numeric, value: numeric })),
  duration: numeric,
  restSeconds: numeric,
  notes: either(
    text,
    record<RoutineExerciseNotes>({
      text,
      targetWeightKg: numeric,
      targetRpe: numeric,
      rpe: numeric,
      setTargets: listOf(record<SetTarget>({ weightKg: numeric, reps: numeric, rir: text })),
    }),
  ),
  order: numeric,
  dayOfWeek: numeric,
  supersetGroupId: text,
  setRows: listOf(record<SetRow>({ id: text, setNumber: number, weight: numeric, reps: numeric, rir: text })),
  local: flag,
});

const routine = record<Routine>({
  id: text,
  programId: text,
  program: record<{ id?: string }>({ id: text }),
  orderInProgram: numeric,
  name: localized,
  description: text,
  coverImage: text,
  durationWeeks: numeric,
  daysPerWeek: numeric,
  sessionNames: either(listOf(text), mapOf(text)),
  isTemplate: flag,
  assignedToId: text,
  createdById: text,
  origin: text,
  exercises: listOf(routineExercise),
  _count: record<{ exercises?: Numeric }>({ exercises: numeric }),
  exerciseCount: numeric,
  setsCount: numeric,
  createdAt: moment,
  updatedAt: moment,
  version: number,
  local: flag,
});

const program = record<Program>({
  id: text,
  title: localized,
  description: text,
  coverImage: text,
  visibility: text,
  status: text,
  createdById: text,
  createdBy: record<{ id?: string; name?: string | null }>({ id: text, name: text }),
  canEdit: flag,
  routines: listOf(routine),
  _count: record<{ routines?: Numeric }>({ routines: numeric }),
  createdAt: moment,
  updatedAt: moment,
  local: flag,
});

const health = record<HealthDay & { provider?: string; lastSyncAt?: string; latestDate?: string }>({
  date: moment,
  connected: flag,
  source: text,
  targetSteps: numeric,
  steps: number,
  activeCalories: number,
  heartRateAvg: number,
  floors: number,
  sleepMinutes: number,
  distanceKm: number,
  exerciseMinutes: number,
  restingHeartRate: number,
  hrvMs: number,
  bloodOxygenPercent: number,
  respiratoryRate: number,
  vo2Max: number,
  bodyMassKg: number,
  bodyFatPercent: number,
  wristTemperatureCelsius: number,
  mindfulMinutes: number,
  waterLiters: number,
  sleepStart: text,
  sleepEnd: text,
  menstrualFlow: text,
  sleepStages: listOf(record<SleepStage>({ stage: text, start: text, end: text })),
  latest: mapOf(record<{ value?: Numeric; date?: string }>({ value: numeric, date: moment })),
  provider: text,
  lastSyncAt: moment,
  latestDate: moment,
});

const RECORDS = { dailyLog, workoutLog, measurement, program, routine, health };

/** The record without values of the wrong type. */
export const readableRecord = <Item extends object>(collection: keyof typeof RECORDS, item: Item): Item =>
  RECORDS[collection](item) as Item;
