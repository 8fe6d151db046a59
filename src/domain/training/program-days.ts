import { numberOrZero } from "../numbers";
import { recordsIn } from "./lists";
import type { Routine, WorkoutLog } from "./records";
import { logWorkoutDate } from "./set-maths";

// The days of a program are trained in turn: the first one follows the last.

export interface ProgramDayStatus {
  status: "inProgress" | "next" | "lastDone" | "idle";
  /** When it was last trained, according to the fetched workouts. */
  lastDone: Date | null;
}

/** By the routine ids of the days, in the order of the days. */
export type DayStatuses = ReadonlyMap<string, ProgramDayStatus>;

/** For sorting: the days as their program orders them. */
export const byPlaceInProgram = (a: Routine, b: Routine): number =>
  numberOrZero(a.orderInProgram) - numberOrZero(b.orderInProgram);

/** When each routine was last trained. */
export function lastSessionByRoutine(
  logs: readonly WorkoutLog[] | null | undefined,
): ReadonlyMap<string, Date> {
  const latest = new Map<string, Date>();
  for (const log of recordsIn(logs)) {
    const date = logWorkoutDate(log);
    if (!log.routineId || !date) continue;
    const known = latest.get(log.routineId);
    if (!known || date > known) latest.set(log.routineId, date);
  }
  return latest;
}

interface Rotation {
  routines: readonly Routine[] | null | undefined;
  lastSessionDates: ReadonlyMap<string, Date>;
  /** Workouts begun today and not finished. */
  inProgressRoutineIds?: readonly string[];
}

/** The status of each day. While one of them is in progress, none is next. */
export function routineStatuses({
  routines,
  lastSessionDates,
  inProgressRoutineIds = [],
}: Rotation): DayStatuses {
  const days = recordsIn(routines).flatMap(({ id }) =>
    id
      ? [{ id, lastDone: lastSessionDates.get(id) ?? null, isBegun: inProgressRoutineIds.includes(id) }]
      : [],
  );
  const newest = Math.max(...days.map(({ lastDone }) => lastDone?.getTime() ?? Number.NEGATIVE_INFINITY));
  const last = days.findIndex(({ lastDone }) => lastDone?.getTime() === newest);
  const next = days.some(({ isBegun }) => isBegun) ? null : (last + 1) % days.length;

  const statusAt = (index: number, isBegun: boolean): ProgramDayStatus["status"] => {
    if (isBegun) return "inProgress";
    if (index === next) return "next";
    return index === last ? "lastDone" : "idle";
  };
  return new Map(
    days.map(({ id, lastDone, isBegun }, index) => [id, { status: statusAt(index, isBegun), lastDone }]),
  );
}

/** The day in progress, else the next one. Of several in progress, the first in `inProgressRoutineIds`. */
export function pickFocusRoutineId(
  statuses: DayStatuses,
  inProgressRoutineIds: readonly string[] = [],
): string | null {
  const idOf = (wanted: ProgramDayStatus["status"]) =>
    [...statuses].find(([, { status }]) => status === wanted)?.[0];
  const latest = inProgressRoutineIds.find((id) => statuses.get(id)?.status === "inProgress");
  return latest ?? idOf("inProgress") ?? idOf("next") ?? null;
}
