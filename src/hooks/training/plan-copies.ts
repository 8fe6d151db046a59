import { queryKeys } from "@/data/server/query-keys";
import { asArray, localizedName, unwrap } from "@/domain/replies";
import { groupedBy, recordsIn } from "@/domain/training/lists";
import { plannedSets } from "@/domain/training/planned-sets";
import type { Routine } from "@/domain/training/records";
import { useRead } from "../core/read";
import { programRepository } from "./program-repository";

// Clients get copies, and the server may name them as it likes. So a copy is known by what it holds.

export interface PlanGiven {
  kind: "program" | "routine";
  planId: string;
  clientId: string;
}

/** A plan that a client has, as far as it takes to tell that a copy has arrived. */
export interface PlanCopy {
  id: string;
  /** It holds what the coach's plan holds now. Others count as well: corrected, the plan may be like an old one again. */
  isCopy: boolean;
  programId?: string;
  createdAt?: string;
}

/** As many workouts of one client as are looked at. */
export const CLIENT_ROUTINES = 50;

const haveSets = (days: readonly Routine[]): boolean =>
  days.some(({ exercises }) => recordsIn(exercises).some((row) => plannedSets(row).length > 0));

const exercisesOf = ({ exercises }: Routine, hasSets: boolean) =>
  recordsIn(exercises).map((row) => JSON.stringify([row.exerciseId, hasSets && plannedSets(row)]));

const contentOf = (days: readonly Routine[], hasNames: boolean, hasSets: boolean): string =>
  JSON.stringify(
    days
      .map((day) => [hasNames ? localizedName(day.name) : "", ...exercisesOf(day, hasSets).sort()].join())
      .sort(),
  );

/**
 * A workout given alone may have got another name; the days of a program keep theirs. Corrected since, a plan is another
 * one. A reply may lack the sets; then the exercises alone tell.
 */
function isCopyOf(source: readonly Routine[], days: readonly Routine[], hasNames: boolean): boolean {
  const hasSets = haveSets(source) && haveSets(days);
  return contentOf(days, hasNames, hasSets) === contentOf(source, hasNames, hasSets);
}

const sourceDays = async ({ kind, planId }: PlanGiven): Promise<Routine[]> => {
  if (kind === "routine") return [unwrap(await programRepository.getRoutine(planId)) ?? {}];
  return recordsIn(unwrap(await programRepository.getProgram(planId))?.routines);
};

async function readCopies(given: PlanGiven): Promise<PlanCopy[]> {
  const ofClient = { assignedToId: given.clientId, limit: CLIENT_ROUTINES };
  const [source, reply] = await Promise.all([sourceDays(given), programRepository.listRoutines(ofClient)]);
  const routines = asArray(reply);
  const isCopy = (days: readonly Routine[]) => isCopyOf(source, days, given.kind === "program");
  if (given.kind === "routine")
    return routines
      .filter(({ programId }) => !programId)
      .flatMap((day) => (day.id ? [{ id: day.id, createdAt: day.createdAt, isCopy: isCopy([day]) }] : []));
  return [...groupedBy(routines, ({ programId }) => programId ?? "")]
    .filter(([programId]) => programId)
    .map(([id, days]) => ({ id, programId: id, createdAt: days[0]?.createdAt, isCopy: isCopy(days) }));
}

/** The copies of a plan that a client has. */
export const planCopies = (given: PlanGiven) => ({
  queryKey: queryKeys.planCopies(given),
  read: () => readCopies(given),
});

/** Reads them ahead: whoever gives a plan then doesn't wait for it. */
export function usePlanCopies(given: PlanGiven | null): void {
  const { queryKey, read } = planCopies(given ?? { kind: "program", planId: "", clientId: "" });
  useRead(queryKey, read, { needs: [given?.planId, given?.clientId] });
}
