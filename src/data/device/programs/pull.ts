import { serially } from "@/platform/serially";
import { readDeviceItem, writeDeviceItem } from "@/platform/storage";
import { programs } from "../../server/endpoints/programs";
import { routines } from "../../server/endpoints/routines";
import { type OwnedJob, ownedJob } from "../owned-job";
import { listProgramDeletions } from "./mirror";
import {
  type DeviceProgram,
  type DeviceRoutine,
  existing,
  listPrograms,
  listRoutines,
} from "./server-programs";
import { asCopied } from "./sync";

const PULLED = "korvane.programsPulled.";

export interface ProgramCounts {
  program: number;
  routine: number;
}

export const hasPulledServerPrograms = (userId: string): boolean => readDeviceItem(PULLED + userId) === "1";

export const forgetPulledServerPrograms = (userId: string | null | undefined): void => {
  if (userId) writeDeviceItem(PULLED + userId, null);
};

/** Copies a client's programs to the device when they begin to live there; once for each client, whoever asks. */
export async function pullServerProgramsOnce(
  userId: string | null | undefined,
): Promise<ProgramCounts | null> {
  if (!userId) return null;
  // Whoever has signed in when the turn comes has other programs.
  const job = ownedJob();
  return serially("programs-pull", async () => {
    if (hasPulledServerPrograms(userId)) return null;
    const counts = await pullServerProgramsToDevice(userId, job);
    writeDeviceItem(PULLED + userId, "1");
    return counts;
  });
}

export async function pullServerProgramsToDevice(
  userId?: string | null,
  job = ownedJob(),
): Promise<ProgramCounts> {
  const counts: ProgramCounts = { program: 0, routine: 0 };
  // What was made here and sent before stands here already, under its own id.
  const mine = [...(await job.list<DeviceProgram>("program")), ...(await job.list<DeviceRoutine>("routine"))];
  // What was deleted here is gone, though the server still has it.
  const notWanted = new Set([
    ...mine.map(({ serverId }) => serverId).filter(Boolean),
    ...listProgramDeletions().map(({ id }) => id),
  ]);

  for (const listed of await listPrograms(job.options)) {
    if ((userId && listed.createdById !== userId) || notWanted.has(listed.id)) continue;
    const program = await existing(programs.get(listed.id, job.options));
    if (!program) continue;
    const { routines: days, createdBy: _, _count: __, canEdit: ___, ...kept } = program;
    if (!(await job.get("program", program.id))) {
      await job.put("program", program.id, asCopied("program", kept));
      counts.program += 1;
    }
    for (const day of days ?? [])
      if (day.id && !notWanted.has(day.id) && (await copyRoutine(job, day.id, program.id)))
        counts.routine += 1;
  }
  for (const routine of await listRoutines(job.options)) {
    const isOwn = !userId || (routine.ownerId ?? routine.createdById) === userId;
    if (routine.programId || !isOwn || notWanted.has(routine.id)) continue;
    if (await copyRoutine(job, routine.id, null)) counts.routine += 1;
  }
  return counts;
}

async function copyRoutine(job: OwnedJob, id: string, programId: string | null): Promise<boolean> {
  if (await job.get("routine", id)) return false;
  const routine = await existing(routines.get(id, job.options));
  if (!routine) return false;
  const { createdBy: _, program: __, supplements: ___, nutrition: ____, ...kept } = routine;
  const belongsTo = programId ?? routine.programId ?? null;
  await job.put("routine", id, asCopied("routine", { ...kept, programId: belongsTo }));
  return true;
}
