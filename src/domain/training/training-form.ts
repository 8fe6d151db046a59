import { type Translate, textKeyFrom } from "@/i18n/translate";
import type { AllFields } from "../all-fields";
import { filterFields } from "../filter-fields";
import { nextLocalId } from "../local-id";
import { clamp, numberBlankAsZero, numberOrZero, roundTo } from "../numbers";
import type { Numeric } from "../records";
import { localizedName } from "../replies";
import { exerciseAnimation } from "./exercise-pictures";
import { recordsIn } from "./lists";
import { type PlannedSet, planNotesOf, plannedSetCount, plannedSets } from "./planned-sets";
import type { Exercise, RepRange, Routine, RoutineExercise, SetTarget } from "./records";

export const TRAINING_DAYS_MIN = 1;
export const TRAINING_DAYS_MAX = 7;
export const TRAINING_DAY_INDEXES = [0, 1, 2, 3, 4, 5, 6] as const;

const DEFAULT_DAYS = 3;
const DEFAULT_WEIGHT = "10";
const DEFAULT_FORM_REPS = "12";
const DEFAULT_FORM_REST = "90";

// While a plan is edited every number stays the text that was typed.
export interface TrainingFormSet extends Record<keyof PlannedSet, unknown> {
  localId: string;
  weightKg: string;
  reps: string;
  /** Not edited here, but kept: the day editor plans it. */
  rir: string | null;
}

export interface TrainingFormExercise {
  localId: string;
  exerciseId: string;
  exerciseName: string;
  bodyPart: string;
  equipment: string;
  thumbnailUrl: string | null;
  /** The library's record, from which a workout takes muscles and pictures. */
  exercise: Exercise | null;
  /** `sets`, `weightKg` and `reps` follow the set rows. */
  sets: string;
  reps: string;
  weightKg: string;
  restSeconds: string;
  targetRpe: string;
  /** The index of its training day in the plan's week. */
  dayOfWeek: number;
  notes: string;
  supersetGroupId: string | null;
  /** Not edited here, but kept. */
  duration: Numeric;
  setRows: TrainingFormSet[];
}

export interface TrainingForm {
  id: string | null;
  name: string;
  description: string;
  durationWeeks: string;
  daysPerWeek: string;
  isTemplate: boolean;
  sessionNames: string[];
  exercises: TrainingFormExercise[];
}

/** A value as a number of training days, 1 to 7. */
export function clampDaysPerWeek(days: unknown): number {
  const count = numberBlankAsZero(days);
  return count === null ? DEFAULT_DAYS : clamp(roundTo(count), TRAINING_DAYS_MIN, TRAINING_DAYS_MAX);
}

export const trainingDayIndexes = (days: unknown): number[] =>
  TRAINING_DAY_INDEXES.slice(0, clampDaysPerWeek(days));

export const emptySetRow = (fields: Partial<TrainingFormSet> = {}): TrainingFormSet => ({
  localId: nextLocalId("set"),
  weightKg: DEFAULT_WEIGHT,
  reps: DEFAULT_FORM_REPS,
  rir: null,
  ...fields,
});

/** The fields of a row that are derived from its set rows. */
export const mirroredSets = (setRows: readonly TrainingFormSet[]) => ({
  sets: String(setRows.length),
  reps: setRows[0]?.reps ?? DEFAULT_FORM_REPS,
  weightKg: setRows[0]?.weightKg ?? DEFAULT_WEIGHT,
});

export function emptyExerciseRow(fields: Partial<TrainingFormExercise> = {}): TrainingFormExercise {
  const setRows = fields.setRows ?? [emptySetRow()];
  return {
    localId: nextLocalId("exercise"),
    exerciseId: "",
    exerciseName: "",
    bodyPart: "",
    equipment: "",
    thumbnailUrl: null,
    exercise: null,
    ...mirroredSets(setRows),
    restSeconds: DEFAULT_FORM_REST,
    targetRpe: "",
    dayOfWeek: 0,
    notes: "",
    supersetGroupId: null,
    duration: null,
    ...fields,
    setRows,
  };
}

export const emptyTrainingForm = (fields: Partial<TrainingForm> = {}): TrainingForm => ({
  id: null,
  name: "",
  description: "",
  durationWeeks: "8",
  daysPerWeek: String(DEFAULT_DAYS),
  isTemplate: true,
  sessionNames: [],
  exercises: [],
  ...fields,
});

/** Exactly one name for each training day; a list may also arrive as an object by day index. */
export function normalizeSessionNames(names: unknown, days: unknown): string[] {
  const byDay: Record<number, unknown> = names !== null && typeof names === "object" ? { ...names } : {};
  return trainingDayIndexes(days).map((day) => String(byDay[day] ?? ""));
}

export function addTrainingDayToForm(form: TrainingForm): {
  form: TrainingForm;
  addedDayIndex: number | null;
} {
  const days = clampDaysPerWeek(form.daysPerWeek);
  if (days === TRAINING_DAYS_MAX) return { form, addedDayIndex: null };
  const sessionNames = normalizeSessionNames(form.sessionNames, days + 1);
  return { form: { ...form, daysPerWeek: String(days + 1), sessionNames }, addedDayIndex: days };
}

/** Takes a day out with its rows; later days move up. */
export function removeTrainingDayFromForm(
  form: TrainingForm,
  day: number,
): { form: TrainingForm; nextActiveDay: number | null } {
  const days = clampDaysPerWeek(form.daysPerWeek);
  if (days === TRAINING_DAYS_MIN || !(day >= 0 && day < days)) return { form, nextActiveDay: null };
  return {
    form: {
      ...form,
      daysPerWeek: String(days - 1),
      sessionNames: normalizeSessionNames(form.sessionNames, days).filter((_, index) => index !== day),
      exercises: form.exercises
        .filter((row) => row.dayOfWeek !== day)
        .map((row) => (row.dayOfWeek > day ? { ...row, dayOfWeek: row.dayOfWeek - 1 } : row)),
    },
    nextActiveDay: Math.min(day, days - 2),
  };
}

/** Another number of days; the rows and names of lost days go. */
export function setDaysPerWeekOnForm(form: TrainingForm, days: unknown): TrainingForm {
  const count = clampDaysPerWeek(days);
  const fewer = count < clampDaysPerWeek(form.daysPerWeek);
  return {
    ...form,
    daysPerWeek: String(count),
    sessionNames: normalizeSessionNames(form.sessionNames, count),
    exercises: fewer ? form.exercises.filter((row) => dayIndexOf(row) < count) : form.exercises,
  };
}

interface DayRow {
  dayOfWeek?: Numeric;
}

/** The training day of a row; a row without one belongs to the first. */
export const dayIndexOf = (row: DayRow): number => numberOrZero(row.dayOfWeek);

export function trainingDayDisplayName(day: number, sessionNames: unknown, t?: Translate): string {
  const own = Array.isArray(sessionNames) ? String(sessionNames[day] ?? "").trim() : "";
  if (own) return own;
  const key = textKeyFrom(`plans.editor.day.${day}`);
  const translated = t?.(key) ?? key;
  return translated === key ? `Day ${day + 1}` : translated;
}

function repsOfSet({ reps }: RoutineExercise, index: number): string {
  const own = Array.isArray(reps) ? reps[index] : reps;
  if (own === null || typeof own !== "object") return String(own ?? DEFAULT_FORM_REPS);
  const { value, min }: RepRange = own;
  return String(value ?? min ?? DEFAULT_FORM_REPS);
}

// Unplanned values stay empty in the form. Rows without planned sets get the form's defaults.
function setRowsForForm(row: RoutineExercise): TrainingFormSet[] {
  const planned = plannedSets(row);
  if (planned.length > 0) {
    return planned.map(({ weightKg, reps, rir }) => ({
      localId: nextLocalId("set"),
      weightKg: String(weightKg ?? ""),
      reps: String(reps ?? ""),
      rir,
    }));
  }
  const weightKg = String(planNotesOf(row).targetWeightKg ?? DEFAULT_WEIGHT);
  return Array.from({ length: Math.max(1, numberOrZero(row.sets)) }, (_, index) =>
    emptySetRow({ weightKg, reps: repsOfSet(row, index) }),
  );
}

function rowForForm(row: RoutineExercise, language: string): TrainingFormExercise {
  const exercise = row.exercise ?? null;
  const notes = planNotesOf(row);
  const targetRpe = numberOrZero(notes.targetRpe ?? notes.rpe);
  const read: Omit<TrainingFormExercise, keyof ReturnType<typeof mirroredSets>> = {
    localId: row.id || nextLocalId("exercise"),
    exerciseId: row.exerciseId || exercise?.id || "",
    exerciseName: localizedName(exercise?.name, language),
    bodyPart: exercise?.bodyPart ?? "",
    equipment: exercise?.equipment ?? "",
    thumbnailUrl: exerciseAnimation(exercise),
    exercise,
    restSeconds: String(row.restSeconds ?? DEFAULT_FORM_REST),
    targetRpe: targetRpe > 0 ? String(targetRpe) : "",
    dayOfWeek: dayIndexOf(row),
    notes: [row.notes, notes.text].find((text) => typeof text === "string") ?? "",
    supersetGroupId: row.supersetGroupId ?? null,
    duration: row.duration ?? null,
    setRows: setRowsForForm(row),
  };
  return emptyExerciseRow(read);
}

export function routineToTrainingForm(routine: Routine | null | undefined, language = "en"): TrainingForm {
  if (!routine) return emptyTrainingForm();
  const rows = recordsIn(routine.exercises).sort(
    (a, b) => dayIndexOf(a) - dayIndexOf(b) || numberOrZero(a.order) - numberOrZero(b.order),
  );
  const daysPerWeek = String(routine.daysPerWeek ?? DEFAULT_DAYS);
  return {
    id: routine.id ?? null,
    name: localizedName(routine.name, language),
    description: routine.description ?? "",
    durationWeeks: String(routine.durationWeeks ?? "4"),
    daysPerWeek,
    isTemplate: routine.isTemplate !== false,
    sessionNames: normalizeSessionNames(routine.sessionNames, daysPerWeek),
    exercises: rows.map((row) => rowForForm(row, language)),
  };
}

export const groupExercisesByDay = <Row extends DayRow>(
  rows: readonly Row[],
): { day: number; rows: Row[] }[] =>
  TRAINING_DAY_INDEXES.map((day) => ({ day, rows: rows.filter((row) => dayIndexOf(row) === day) }));

/** How many days the rows fill, counting empty ones between them. */
export function previewDayLayout(rows: readonly DayRow[]) {
  const used = groupExercisesByDay(rows).filter((group) => group.rows.length > 0);
  const [firstDay, lastDay] = [used[0]?.day ?? 0, used.at(-1)?.day ?? 0];
  const multiDay = used.length > 1;
  return { multiDay, dayCount: multiDay ? lastDay + 1 : 1, firstDay };
}

export const countSets = (rows: readonly Parameters<typeof plannedSetCount>[0][]): number =>
  rows.reduce((total, row) => total + plannedSetCount(row), 0);

export interface RoutineMetaPayload {
  name: string;
  description?: string;
  isTemplate: boolean;
  durationWeeks?: number | null;
  daysPerWeek?: number | null;
  sessionNames: string[];
}

export interface RoutineExercisePayload {
  exerciseId: string;
  /** The picked exercise, for the mirror on the phone; the server needs only `exerciseId`. */
  exercise?: Exercise;
  sets: number;
  reps: { min: number; max: number } | string | null;
  duration?: Numeric;
  restSeconds?: number | null;
  dayOfWeek: number;
  order: number;
  supersetGroupId?: string;
  notes: {
    targetWeightKg: number;
    targetRpe?: number;
    setTargets: SetTarget[];
    text?: string;
  };
}

/** A whole number, an unchanged text such as "8-12", or null for an empty one. */
export function parseRepsForPayload(reps: string): number | string | null {
  const text = reps.trim();
  return /^\d+$/.test(text) ? Number(text) : text || null;
}

export function trainingMetaPayload(form: TrainingForm): RoutineMetaPayload {
  const description = form.description.trim();
  return {
    name: form.name.trim(),
    ...(description && { description }),
    isTemplate: form.isTemplate !== false,
    ...(form.durationWeeks.trim() && { durationWeeks: numberBlankAsZero(form.durationWeeks) }),
    ...(form.daysPerWeek.trim() && { daysPerWeek: numberBlankAsZero(form.daysPerWeek) }),
    sessionNames: normalizeSessionNames(form.sessionNames, form.daysPerWeek),
  };
}

const setTarget = (set: TrainingFormSet): SetTarget & Record<keyof PlannedSet, unknown> => ({
  weightKg: numberOrZero(set.weightKg),
  reps: parseRepsForPayload(set.reps) ?? 0,
  rir: set.rir || undefined,
});

/** Fields that aren't sent: the sets, for example, are in `notes`. */
type NotInForm = "id" | "localId" | "bodyPart" | "setRows" | "local";

/** The list replaces the old one as a whole: a value missing here is lost. */
function exercisePayload(row: TrainingFormExercise, order: number): RoutineExercisePayload {
  const { weightKg, reps } = row;
  const [first = emptySetRow({ weightKg, reps }), ...more] = row.setRows;
  const firstReps = parseRepsForPayload(first.reps);
  const targetRpe = numberOrZero(row.targetRpe);
  const text = row.notes.trim();
  const sent: RoutineExercisePayload & AllFields<RoutineExercise, NotInForm> = {
    exerciseId: row.exerciseId,
    exercise: row.exercise ?? undefined,
    sets: 1 + more.length,
    reps: typeof firstReps === "number" ? { min: firstReps, max: firstReps } : firstReps,
    duration: row.duration ?? undefined,
    restSeconds: row.restSeconds.trim() ? numberBlankAsZero(row.restSeconds) : undefined,
    dayOfWeek: dayIndexOf(row),
    order,
    supersetGroupId: row.supersetGroupId || undefined,
    notes: {
      targetWeightKg: numberBlankAsZero(first.weightKg) ?? Number(DEFAULT_WEIGHT),
      ...(targetRpe > 0 && { targetRpe }),
      setTargets: [first, ...more].map(setTarget),
      ...(text && { text }),
    },
  };
  return filterFields(sent, (_, value) => value !== undefined) as RoutineExercisePayload;
}

/** The whole list of exercise rows, which replaces the routine's. */
export const trainingExercisesPayload = (rows: readonly TrainingFormExercise[]): RoutineExercisePayload[] =>
  rows.filter((row) => row.exerciseId !== "").map(exercisePayload);
