import { asArray } from "@/domain/replies";
import { programs } from "../../server/endpoints/programs";
import type { OwnedJob } from "../owned-job";
import { isAsPulled, isTouched, note } from "./edits";
import { type DeviceProgram, type DeviceRoutine, existing, inOrder, unlessRefused } from "./server-programs";

// The order of the days is sent last: only then are all of them there. Once they have arrived, nothing in them tells that
// their order hasn't, so until then it is noted on the program as due.

/** The programs of the server with days that were made here: these come there only with the other records. */
export async function programsWithDaysToCome(job: OwnedJob): Promise<ReadonlySet<string>> {
  const days = await job.list<DeviceRoutine>("routine");
  return new Set(days.flatMap(({ local, serverId, programId }) => (local && !serverId && programId) || []));
}

/** A day as the server knows it, with the copy that stands beside it where somebody else had changed it, too. */
const idsThere = ({ id, local, serverId, conflictCopyId }: DeviceRoutine): string[] =>
  [(local && serverId) || id, conflictCopyId].flatMap((one) => one ?? []);

/** Puts the days of programs on the server into the order that they have here, once they are there. */
export async function sendOrder(job: OwnedJob, isDue: (program: DeviceProgram) => boolean): Promise<void> {
  const all = inOrder(await job.list<DeviceRoutine>("routine"));
  for (const program of (await job.list<DeviceProgram>("program")).filter(isDue)) {
    const here = all.filter(({ programId }) => programId === program.id).flatMap(idsThere);
    if (here.length > 1) await unlessRefused(arrange(job, program.serverId ?? program.id, here));
  }
}

async function arrange(job: OwnedJob, programId: string, here: readonly string[]): Promise<void> {
  const days = asArray((await existing(programs.get(programId, job.options)))?.routines);
  const there = days.flatMap(({ id }) => id ?? []);
  const order = [...new Set(here)].filter((id) => there.includes(id));
  // A day that isn't known here stays in its place as long as the others do.
  if (order.join() !== there.filter((id) => order.includes(id)).join())
    await programs.reorderRoutines(programId, [...new Set([...order, ...there])], job.options);
}

const isNotThere = (day: DeviceRoutine): boolean => isTouched(day) || Boolean(day.local && !day.serverId);

/** Whether the days of a program were put into another order here: that touches each, though it changes nothing else. */
const isReordered = (days: readonly DeviceRoutine[]): boolean =>
  days.some((day) => isTouched(day) && isAsPulled("routine", day)) || days.every(isNotThere);

export const isOrderDue = (program: DeviceProgram): boolean => program.isOrderDue === true;

export const noteDueOrder = (job: OwnedJob, programId: string): Promise<void> =>
  note(job, "program", programId, { isOrderDue: true });

export async function noteDueOrders(
  job: OwnedJob,
  programs: readonly DeviceProgram[],
  routines: readonly DeviceRoutine[],
): Promise<void> {
  for (const { id } of programs) {
    const days = routines.filter(({ programId }) => programId === id);
    if (days.length > 1 && isReordered(days)) await noteDueOrder(job, id);
  }
}

/** The server has taken or refused the order of all days that are there. */
export async function forgetDueOrders(job: OwnedJob, toCome: ReadonlySet<string> = new Set()): Promise<void> {
  for (const { id } of (await job.list<DeviceProgram>("program")).filter(isOrderDue))
    if (!toCome.has(id)) await note(job, "program", id, { isOrderDue: undefined });
}
