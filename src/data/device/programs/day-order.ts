import { asArray } from "@/domain/replies";
import { programs } from "../../server/endpoints/programs";
import type { OwnedJob } from "../owned-job";
import { isNew, isNewOrTouched, isTouched, matchesSnapshot, saveSyncFields } from "./edits";
import {
  type DeviceProgram,
  type DeviceRoutine,
  ignoreRefusal,
  recordOrNull,
  sortRoutines,
} from "./server-programs";

// The order of a program's days is sent last, once all of them are on the server. The days don't show that it is
// unsent, so the program has a flag for it (`isOrderDue`).

/** The programs of which the server still lacks days created here. A move to the server sends these with the records. */
export async function programsWithUnsentDays(job: OwnedJob): Promise<ReadonlySet<string>> {
  const days = await job.list<DeviceRoutine>("routine");
  return new Set(days.filter(isNew).flatMap(({ programId }) => programId || []));
}

/** The server ids of a day and of its conflict copy, if there is one. */
const serverIdsOf = ({ id, local, serverId, conflictCopyId }: DeviceRoutine): string[] =>
  [(local && serverId) || id, conflictCopyId].flatMap((serverDayId) => serverDayId ?? []);

/** Sends the order of the days as it is here, for each program that `isIncluded`. */
export async function sendDayOrders(
  job: OwnedJob,
  isIncluded: (program: DeviceProgram) => boolean,
): Promise<void> {
  const routines = sortRoutines(await job.list<DeviceRoutine>("routine"));
  for (const program of (await job.list<DeviceProgram>("program")).filter(isIncluded)) {
    const dayIds = routines.filter(({ programId }) => programId === program.id).flatMap(serverIdsOf);
    if (dayIds.length > 1) await ignoreRefusal(reorderOnServer(job, program.serverId ?? program.id, dayIds));
  }
}

async function reorderOnServer(job: OwnedJob, programId: string, dayIds: readonly string[]): Promise<void> {
  const serverDays = asArray((await recordOrNull(programs.get(programId, job.options)))?.routines);
  const serverOrder = serverDays.flatMap(({ id }) => id ?? []);
  const order = [...new Set(dayIds)].filter((id) => serverOrder.includes(id));
  // Days unknown here keep their places unless the others were reordered.
  if (order.join() !== serverOrder.filter((id) => order.includes(id)).join())
    await programs.reorderRoutines(programId, [...new Set([...order, ...serverOrder])], job.options);
}

/**
 * Whether the days were reordered here: that touches each of them without changing its content. If all of them are new
 * or edited, that can't be told, and counts as reordered.
 */
const isReordered = (days: readonly DeviceRoutine[]): boolean =>
  days.some((day) => isTouched(day) && matchesSnapshot("routine", day)) || days.every(isNewOrTouched);

export const hasUnsentDayOrder = (program: DeviceProgram): boolean => program.isOrderDue === true;

export const markDayOrderUnsent = (job: OwnedJob, programId: string): Promise<void> =>
  saveSyncFields(job, "program", programId, { isOrderDue: true });

export async function markReorderedPrograms(
  job: OwnedJob,
  programs: readonly DeviceProgram[],
  routines: readonly DeviceRoutine[],
): Promise<void> {
  for (const { id } of programs) {
    const days = routines.filter(({ programId }) => programId === id);
    if (days.length > 1 && isReordered(days)) await markDayOrderUnsent(job, id);
  }
}

/** Clears the flags once the server has accepted or refused the orders, except where days are still `toCome`. */
export async function clearUnsentDayOrders(
  job: OwnedJob,
  toCome: ReadonlySet<string> = new Set(),
): Promise<void> {
  for (const { id } of (await job.list<DeviceProgram>("program")).filter(hasUnsentDayOrder))
    if (!toCome.has(id)) await saveSyncFields(job, "program", id, { isOrderDue: undefined });
}
