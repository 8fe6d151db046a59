import { queryKeys } from "@/data/server/query-keys";
import { asArray, localizedName, unwrap } from "@/domain/replies";
import { groupedBy, recordsIn } from "@/domain/training/lists";
import { plannedSets } from "@/domain/training/planned-sets";
import type { Routine } from "@/domain/training/records";
import { useRead } from "../core/read";
import { programRepository } from "./program-repository";

// Clients get copies of plans, which the server may name as it likes. So a copy is recognised by its content.

export interface PlanGiven {
  kind: "program" | "routine";
  planId: string;
  clientId: string;
}

/** A client's plan, reduced to what tells whether a copy has arrived. */
export interface PlanCopy {
  id: string;
  /**
   * Its content equals that of the coach's plan now. The other plans are listed as well: after a correction, the
   * coach's plan may equal an old one again.
   */
  isCopy: boolean;
  programId?: string;
  createdAt?: string;
}

/** How many workouts of a client are searched. */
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
 * Compares content. Names count only for the days of a program, since a single workout may have been renamed. Sets
 * count only if both replies contain them. A plan that was corrected since is another one.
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

/** Prefetches them, so that assigning a plan doesn't have to wait. */
export function usePlanCopies(given: PlanGiven | null): void {
  const { queryKey, read } = planCopies(given ?? { kind: "program", planId: "", clientId: "" });
  useRead(queryKey, read, { needs: [given?.planId, given?.clientId] });
}
