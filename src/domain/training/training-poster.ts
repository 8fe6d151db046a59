import { tField } from "@/i18n/translate";
import { numberOrZero } from "../numbers";
import { planWeekDays, type TrainingDay } from "./active-plan";
import { recordsIn } from "./lists";
import type { Program, Routine, RoutineExercise, WorkoutLog } from "./records";
import { exercisesDoneIn, sessionMinutes, sessionMuscleGroups } from "./session-muscles";
import { countSets } from "./training-form";
import { DAYS_IN_WEEK } from "./training-week";

type MaybeRoutine = Routine | null | undefined;

/** The workout that the poster's button opens. */
interface PosterStart {
  routine: Routine | null;
  /** The day of a weekly workout; a program's day is a routine of its own. */
  dayIndex: number | null;
  /** It was begun today and not finished. */
  isInProgress: boolean;
}

interface PosterHead {
  /** The poster's big number, from 1. */
  dayNumber: number;
  sessionName: string;
  muscleGroups: ReturnType<typeof sessionMuscleGroups>;
  /** The title where no muscle group is known. */
  fallbackTitle: string;
}

export type TrainingPosterState =
  | (PosterStart &
      PosterHead & { kind: "workout"; minutes: number | null; exerciseCount: number; setCount: number })
  | (PosterStart & PosterHead & { kind: "done"; todayLog: WorkoutLog })
  | { kind: "rest"; dayNumber: number }
  | { kind: "noPlan" };

/** A program that the client has switched to. */
export interface FollowedProgram {
  programId: string;
  /** The programs available at the time of the choice. Once there is a newer one, the choice is ignored. */
  amongIds: readonly (string | undefined)[];
}

/** Whether the client made it or was given it. One from the public library is neither. */
export const isOwnProgram = (
  { visibility, createdById }: Program,
  userId: string | null | undefined,
): boolean => visibility !== "public" || (Boolean(userId) && createdById === userId);

/** The program that a client trains: the newest own one with days, unless the client has switched to another since. */
export function ownProgramOf(
  programs: readonly Program[] | null | undefined,
  userId: string | null | undefined,
  followed?: FollowedProgram | null,
): Program | null {
  const own = recordsIn(programs).filter(
    (program) => numberOrZero(program._count?.routines) > 0 && isOwnProgram(program, userId),
  );
  const [newest = null] = own;
  const isChoiceOld = !followed?.amongIds.includes(newest?.id);
  return (!isChoiceOld && own.find(({ id }) => id === followed?.programId)) || newest;
}

/** The program that the Train tab's plan actions open. */
export const trainingProgramId = (ownProgram: Program | null, activeRoutine: MaybeRoutine): string | null =>
  ownProgram?.id || activeRoutine?.programId || activeRoutine?.program?.id || null;

/**
 * A routine with a single day, such as one left from a deleted program, may be trained on any day. Only a coach's is
 * planned for its own weekday.
 */
const isForAnyDay = (routine: MaybeRoutine): boolean => {
  const isFromCoach = Boolean(routine?.assignedToId) && routine?.assignedToId !== routine?.createdById;
  return !isFromCoach && planWeekDays(routine).length === 1;
};

/** The weekdays with exercises, from 0 for Monday. None for an own program, whose days are trained in turn. */
export const plannedWeekdayIndexes = (activeRoutine: MaybeRoutine, hasOwnProgram: boolean): number[] =>
  hasOwnProgram || isForAnyDay(activeRoutine)
    ? []
    : planWeekDays(activeRoutine)
        .filter(
          ({ dayOfWeek, exercises }) => exercises.length > 0 && dayOfWeek >= 0 && dayOfWeek < DAYS_IN_WEEK,
        )
        .map(({ dayOfWeek }) => dayOfWeek);

interface PosterInput {
  /** The newest workout completed today. */
  todayLog: WorkoutLog | null | undefined;
  /** From 0 for Monday. */
  todayIndex: number;
  /** The weekly workout that the client follows, and its current day. */
  activeRoutine: MaybeRoutine;
  activeDay: TrainingDay | null | undefined;
  hasOwnProgram: boolean;
  /** The program's days, maybe without their exercises. */
  programDays: readonly Routine[] | null | undefined;
  /** The id of the program's current day, and the day with its exercises once it is loaded. */
  focusRoutineId: string | null | undefined;
  focusRoutine: MaybeRoutine;
  /** Whether the routine of `posterRoutine` was begun today. */
  isInProgress: boolean;
  /** Whether any set is done in it. */
  hasDoneSet: boolean;
  locale: string;
}

/** The program's day to train; without a rotation yet, the first one of an own program. */
export const focusRoutineIdOf = (
  rotationId: string | null | undefined,
  programDays: PosterInput["programDays"],
  hasOwnProgram: boolean,
): string | null => rotationId || (hasOwnProgram && recordsIn(programDays)[0]?.id) || null;

/** The day of the weekly workout: the one in progress, whichever is planned, else the current one. */
export function weeklyDayToTrain(
  { activeRoutine, activeDay }: Pick<PosterInput, "activeRoutine" | "activeDay">,
  begunDay: number | null | undefined,
): TrainingDay | null {
  const begun = planWeekDays(activeRoutine).find(({ dayOfWeek }) => dayOfWeek === begunDay);
  return begun ?? activeDay ?? null;
}

/** The routine that the poster offers. */
export const posterRoutine = ({
  focusRoutine,
  activeRoutine,
}: Pick<PosterInput, "focusRoutine" | "activeRoutine">): Routine | null =>
  focusRoutine ?? activeRoutine ?? null;

/** The poster's state for today. The first rule that applies decides. */
export function trainingPosterState(input: PosterInput): TrainingPosterState {
  const { todayLog, todayIndex, activeRoutine, activeDay, hasOwnProgram, focusRoutineId, focusRoutine } =
    input;
  const days = recordsIn(input.programDays);
  const nameOf = (one: MaybeRoutine) => tField(one?.name, input.locale);
  const programDayNumber = (id: string | null | undefined) =>
    (id ? days.findIndex((day) => day.id === id) + 1 : 0) || null;
  const weeklyDayNumber = activeDay ? activeDay.dayOfWeek + 1 : null;

  const routine = posterRoutine(input);
  const start: PosterStart = {
    routine,
    dayIndex: focusRoutine ? null : (activeDay?.dayOfWeek ?? null),
    isInProgress: input.isInProgress,
  };

  if (todayLog)
    return {
      kind: "done",
      dayNumber: programDayNumber(todayLog.routineId) ?? weeklyDayNumber ?? todayIndex + 1,
      sessionName: "",
      muscleGroups: sessionMuscleGroups(exercisesDoneIn(todayLog.exercises)),
      fallbackTitle: nameOf(todayLog.routine),
      todayLog,
      ...start,
      // "Continue" replaces the link to the plan, so it is offered only if a set is done: a workout that was merely
      // opened needn't be finished.
      isInProgress: input.isInProgress && input.hasDoneSet,
    };

  if (!routine && !hasOwnProgram) return { kind: "noPlan" };

  const isFocusUnread = Boolean(focusRoutineId) && focusRoutineId !== activeRoutine?.id && !focusRoutine;
  if (isFocusUnread) {
    const listed = days.find(({ id }) => id === focusRoutineId) ?? days[0];
    return {
      kind: "workout",
      dayNumber: programDayNumber(listed?.id) ?? 1,
      sessionName: "",
      muscleGroups: [],
      fallbackTitle: nameOf(listed),
      minutes: 0,
      exerciseCount: numberOrZero(listed?._count?.exercises),
      setCount: 0,
      routine: null,
      dayIndex: null,
      isInProgress: false,
    };
  }

  const exercises: RoutineExercise[] = recordsIn((focusRoutine ?? activeDay)?.exercises);
  const hasProgramDays = Boolean(focusRoutine) || days.length > 0;
  const planned = plannedWeekdayIndexes(activeRoutine, hasOwnProgram);
  // It isn't a rest day if another day's workout is in progress.
  const isFreeToday = planned.length > 0 && !planned.includes(todayIndex) && !input.isInProgress;
  if (!hasProgramDays && (exercises.length === 0 || isFreeToday))
    return { kind: "rest", dayNumber: todayIndex + 1 };

  const names = activeRoutine?.sessionNames as Readonly<Record<number, string>> | null | undefined;
  const ownName = activeDay && names?.[activeDay.dayOfWeek];
  return {
    kind: "workout",
    dayNumber: programDayNumber(routine?.id) ?? weeklyDayNumber ?? 1,
    sessionName: hasProgramDays ? nameOf(routine) : String(ownName ?? "").trim(),
    muscleGroups: sessionMuscleGroups(exercises),
    fallbackTitle: nameOf(routine),
    minutes: sessionMinutes(null, exercises.length),
    exerciseCount: exercises.length,
    setCount: countSets(exercises),
    ...start,
  };
}
