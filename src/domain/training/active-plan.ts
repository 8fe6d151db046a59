import { type Translate, tField } from "@/i18n/translate";
import { mondayFirstIndex, parseTimestamp } from "../dates";
import { numberOrZero } from "../numbers";
import { asArray } from "../replies";
import { exerciseThumbnail } from "./exercise-pictures";
import { groupedBy, recordsIn } from "./lists";
import { planNotesOf, plannedSets, repsText } from "./planned-sets";
import type { Routine, RoutineExercise } from "./records";
import { dayIndexOf, trainingDayDisplayName } from "./training-form";

export const WORKOUT_PLAN_PREVIEW_COUNT = 2;

type RoutineList = Parameters<typeof asArray<Routine>>[0];
type UserId = string | null | undefined;

/** The day last chosen on each routine, by routine id. */
export type DayByRoutine = Readonly<Record<string, number | null | undefined>>;

export interface TrainingDay {
  dayOfWeek: number;
  exercises: RoutineExercise[];
}

export const clientOwnedRoutines = (routines: RoutineList, userId: UserId): Routine[] =>
  recordsIn(asArray(routines)).filter(
    (routine) =>
      !routine.isTemplate && (!userId || routine.assignedToId === userId || routine.createdById === userId),
  );

export const clientWorkoutRoutines = (routines: RoutineList, userId: UserId): Routine[] =>
  clientOwnedRoutines(routines, userId).filter((routine) => recordsIn(routine.exercises).length > 0);

/** The plan that a client follows: the chosen one, else the coach's, else an own one. */
export function resolveActiveWorkoutRoutine(
  routines: RoutineList,
  userId: UserId,
  storedPlanId: string | null | undefined,
): Routine | null {
  const candidates = clientWorkoutRoutines(routines, userId);
  return (
    candidates.find((routine) => storedPlanId && routine.id === storedPlanId) ??
    candidates.find((routine) => userId && routine.assignedToId === userId) ??
    candidates.find((routine) => userId && routine.createdById === userId) ??
    candidates[0] ??
    null
  );
}

/** Clients without a coach may change and delete the workouts that they made. */
export const clientCanManageWorkoutRoutine = (
  routine: Routine | null | undefined,
  userId: UserId,
  hasCoach: boolean,
): boolean => !hasCoach && Boolean(userId) && routine?.createdById === userId;

/** The days with exercises. */
export const trainingDaysFromRoutine = (routine: Routine | null | undefined): TrainingDay[] =>
  [...groupedBy(recordsIn(routine?.exercises), dayIndexOf)]
    .map(([dayOfWeek, exercises]) => ({ dayOfWeek, exercises }))
    .sort((a, b) => a.dayOfWeek - b.dayOfWeek);

/** The days to show: those with exercises and, up to the planned number of days, the empty ones. */
export function planWeekDays(routine: Routine | null | undefined): TrainingDay[] {
  const filled = trainingDaysFromRoutine(routine);
  const names = Array.isArray(routine?.sessionNames) ? routine.sessionNames.length : 0;
  const count = Math.max(numberOrZero(routine?.daysPerWeek), names);
  if (count <= filled.length) return filled;
  const empty = Array.from({ length: count }, (_, dayOfWeek) => ({ dayOfWeek, exercises: [] })).filter(
    ({ dayOfWeek }) => !filled.some((day) => day.dayOfWeek === dayOfWeek),
  );
  return [...filled, ...empty].sort((a, b) => a.dayOfWeek - b.dayOfWeek);
}

export const dayHasExercises = (
  routine: Routine | null | undefined,
  day: number | null | undefined,
): boolean => trainingDaysFromRoutine(routine).some(({ dayOfWeek }) => dayOfWeek === day);

interface DayChoice {
  remembered?: DayByRoutine;
  /** Takes the preferred day, where it has exercises, before the remembered one. */
  lockToPreferredDay?: boolean;
}

/** The day to train: the one last chosen, else the preferred one, else the first with exercises. */
export function resolveActiveDay(
  routine: Routine | null | undefined,
  preferredDay: number | null | undefined,
  { remembered = {}, lockToPreferredDay = false }: DayChoice = {},
): number | null {
  const chosen = remembered[routine?.id ?? ""];
  const wishes = lockToPreferredDay ? [preferredDay, chosen] : [chosen, preferredDay];
  const day = wishes.find((wish) => dayHasExercises(routine, wish));
  return day ?? trainingDaysFromRoutine(routine)[0]?.dayOfWeek ?? null;
}

export interface PlannedSession extends TrainingDay {
  /** The session is planned for the given weekday. */
  isOfThatDay: boolean;
}

interface OtherDays {
  /** The day whose workout is in progress. */
  begun?: number | null;
  /** The day selected last. */
  chosen?: number | null;
}

/**
 * The session to train on a weekday: the one in progress, else that weekday's own, else the one selected last, else the
 * next of the week.
 */
export function sessionOn(
  routine: Routine | null | undefined,
  weekday: number,
  { begun, chosen }: OtherDays = {},
): PlannedSession | null {
  const days = trainingDaysFromRoutine(routine);
  const on = (day: number | null | undefined) => days.find(({ dayOfWeek }) => dayOfWeek === day);
  const own = on(weekday);
  const session =
    on(begun) ?? own ?? on(chosen) ?? days.find(({ dayOfWeek }) => dayOfWeek > weekday) ?? days[0];
  return session ? { ...session, isOfThatDay: session === own } : null;
}

/** The index of a date's day in a plan, with 0 for Monday. */
export function preferredDayFromIso(iso: unknown): number {
  const date = parseTimestamp(iso);
  return date ? mondayFirstIndex(date) : 0;
}

/** "3 × 8–12 · 40 kg", with whatever of it is planned. */
export function formatWorkoutExerciseMeta(row: RoutineExercise, t: Translate): string {
  const planned = plannedSets(row);
  const first = planned[0];
  const sets = planned.length || numberOrZero(row.sets);
  const reps = repsText(first ? first.reps : row.reps);
  const weightKg = first ? first.weightKg : planNotesOf(row).targetWeightKg;

  let amount = "";
  if (sets && reps) amount = t("app.fitness.setsReps", { sets, reps });
  else if (sets) amount = t("app.fitness.setsOnly", { sets, count: sets });
  else if (reps) amount = t("app.fitness.repsOnly", { reps });
  const weight = numberOrZero(weightKg) ? `${weightKg} ${t("plans.editor.kgUnit")}` : "";
  return [amount, weight].filter(Boolean).join(" · ");
}

export interface WorkoutExercisePreview {
  id: string;
  name: string;
  meta: string;
  thumb: string | null;
  bodyPart: string | null;
}

export interface WorkoutDaySlide {
  dayOfWeek: number;
  label: string;
  exerciseCount: number;
  hiddenExerciseCount: number;
  items: WorkoutExercisePreview[];
}

export interface WorkoutPlanSlide {
  routineId: string | undefined;
  routineName: string;
  activeDayOfWeek: number | null;
  preferredDayOfWeek: number;
  daySlides: (WorkoutDaySlide & { isToday: boolean })[];
}

const exercisePreview = (row: RoutineExercise, t: Translate, locale: string): WorkoutExercisePreview => ({
  id: row.id ?? `${row.exerciseId}-${row.order}`,
  name: tField(row.exercise?.name, locale) || t("app.fitness.exerciseFallback"),
  meta: formatWorkoutExerciseMeta(row, t),
  thumb: exerciseThumbnail(row.exercise),
  bodyPart: row.exercise?.bodyPart ?? row.bodyPart ?? null,
});

/** The days of a plan with their first exercises; a preview count of null shows all of them. */
export const buildWorkoutDaySlides = (
  routine: Routine,
  t: Translate,
  locale: string,
  previewCount: number | null = WORKOUT_PLAN_PREVIEW_COUNT,
): WorkoutDaySlide[] =>
  planWeekDays(routine).map(({ dayOfWeek, exercises }) => {
    const shown = exercises.slice(0, previewCount ?? exercises.length);
    return {
      dayOfWeek,
      label: trainingDayDisplayName(dayOfWeek, routine.sessionNames, t),
      exerciseCount: exercises.length,
      hiddenExerciseCount: exercises.length - shown.length,
      items: shown.map((row) => exercisePreview(row, t, locale)),
    };
  });

export interface PlanSlideInput extends DayChoice {
  workoutPlans: readonly Routine[];
  /** Days chosen on the screen; they beat every other rule. */
  activeDayByRoutine: DayByRoutine;
  preferredDay: number;
  translate: Translate;
  locale: string;
  previewCount?: number | null;
}

export const buildWorkoutPlanSlides = ({
  workoutPlans,
  activeDayByRoutine,
  preferredDay,
  translate,
  locale,
  previewCount,
  ...dayChoice
}: PlanSlideInput): WorkoutPlanSlide[] =>
  recordsIn(workoutPlans).map((routine) => ({
    routineId: routine.id,
    routineName: tField(routine.name, locale) || translate("app.fitness.planFallback"),
    activeDayOfWeek:
      activeDayByRoutine[routine.id ?? ""] ?? resolveActiveDay(routine, preferredDay, dayChoice),
    preferredDayOfWeek: preferredDay,
    daySlides: buildWorkoutDaySlides(routine, translate, locale, previewCount).map((slide) => ({
      ...slide,
      isToday: slide.dayOfWeek === preferredDay && slide.exerciseCount > 0,
    })),
  }));

/** The routine with the rows of one day only: the given one, or the first with exercises. */
export function activeWorkoutSessionPayload(
  routine: Routine | null | undefined,
  day: number | null | undefined,
): (Routine & { exercises: RoutineExercise[]; activeDayOfWeek: number }) | null {
  if (!routine || day === null || day === undefined) return null;
  const days = trainingDaysFromRoutine(routine);
  const active = days.find(({ dayOfWeek }) => dayOfWeek === day) ?? days[0];
  return active ? { ...routine, exercises: active.exercises, activeDayOfWeek: active.dayOfWeek } : null;
}
