import { recordOrNull } from "@/data/device/programs/server-programs";
import { queryKeys } from "@/data/server/query-keys";
import { asArray, type Reply } from "@/domain/replies";
import type { Program, Routine } from "@/domain/training/records";
import { isOwnProgram } from "@/domain/training/training-poster";
import { newestFirst } from "@/sync/on-device/lists";
import { useOwnRead, useRead } from "../core/read";
import type { ReadOptions } from "../core/read-options";
import { useClientUserScope } from "../core/user-scope";
import { programRepository as repository } from "./program-repository";

// A client's own programs and workouts are those that they created or were assigned. The server's lists also contain
// public ones of others, newest first. If a list is full, own ones may be missing, and are fetched separately.

/** As many as a client is shown. */
export const PROGRAM_LIST = { limit: 50 };
export const WORKOUT_LIST = { limit: 40 };

interface OwnList {
  userId?: string | null;
  limit: number;
}

/** Without duplicates, newest first. */
const mergeLists = <Item extends { id?: string; createdAt?: string }>(...lists: readonly Item[][]): Item[] =>
  [...new Map(lists.flat().map((one) => [one.id, one])).values()].sort(newestFirst("createdAt"));

export async function listOwnWorkouts({ userId, limit }: OwnList): Promise<Reply<Routine[]>> {
  const listed = await repository.listRoutines({ limit });
  if (!userId || asArray(listed).length < limit) return listed;
  const [created, assigned] = await Promise.all([
    repository.listRoutines({ createdById: userId, limit }),
    repository.listRoutines({ assignedToId: userId, limit }),
  ]);
  return mergeLists(asArray(created), asArray(assigned));
}

/** An assigned program still belongs to its author: its days tell whose it is now. */
export async function listOwnPrograms({ userId, limit }: OwnList): Promise<Program[]> {
  const isOwn = (program: Program) => isOwnProgram(program, userId);
  const listed = asArray(await repository.listPrograms({ limit }));
  if (!userId || listed.length < limit) return listed.filter(isOwn);
  const [created, days] = await Promise.all([
    repository.listPrograms({ mine: true, limit }),
    repository.listRoutines({ assignedToId: userId, limit }),
  ]);
  const known = mergeLists(listed, asArray(created));
  const missing = new Set(asArray(days).flatMap(({ programId }) => programId ?? []));
  for (const { id } of known) missing.delete(id ?? "");
  const assigned = await Promise.all([...missing].map((id) => recordOrNull(repository.getProgram(id))));
  const counted = assigned.flatMap((program) =>
    program
      ? [{ ...program, _count: { routines: asArray(program.routines).length, ...program._count } }]
      : [],
  );
  return mergeLists(known, counted).filter(isOwn);
}

/** The client's programs, the newest first. */
export function useOwnPrograms({ enabled = true }: { enabled?: boolean } = {}) {
  const { userId } = useClientUserScope({ enabled });
  return useRead(queryKeys.programs(PROGRAM_LIST), () => listOwnPrograms({ ...PROGRAM_LIST, userId }), {
    enabled: enabled && userId !== null,
  });
}

/** The client's workouts, among them the days of their programs. */
export const useOwnWorkouts = (params = WORKOUT_LIST, options?: ReadOptions) =>
  useOwnRead(queryKeys.routines, listOwnWorkouts, params, options);
