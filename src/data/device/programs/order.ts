import { asArray } from "@/domain/replies";
import { programs } from "../../server/endpoints/programs";
import type { OwnedJob } from "../owned-job";
import { type DeviceProgram, type DeviceRoutine, existing, inOrder, unlessRefused } from "./server-programs";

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
