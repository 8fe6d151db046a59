import { numberOrZero } from "../numbers";
import { groupedBy, recordsIn } from "./lists";
import { byPlaceInProgram } from "./program-days";
import type { Routine } from "./records";
import { routineCounts } from "./row-summary";

/** What a client trains from: a program with its days, or a single workout. */
export interface PlanEntry {
  key: string;
  programId: string | null;
  days: Routine[];
}

/** Groups the days of a program into one entry, at the place of the first one in the list. */
export const planEntriesOf = (routines: readonly Routine[]): PlanEntry[] =>
  [...groupedBy(recordsIn(routines), (routine) => routine.programId || routine).values()].map((days) => {
    const { id = "", programId } = days[0] ?? {};
    return { key: programId || id, programId: programId || null, days: days.sort(byPlaceInProgram) };
  });

export const exerciseCountOf = (days: readonly Routine[]): number =>
  days.reduce(
    (count, day) => count + (numberOrZero(day.exerciseCount) || routineCounts(day).exerciseCount),
    0,
  );
