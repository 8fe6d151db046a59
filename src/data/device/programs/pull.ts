import type { Program, Routine } from "@/domain/training/records";
import { readDeviceItem, writeDeviceItem } from "@/platform/storage/device-storage";
import { serially } from "../../serially";
import { programs } from "../../server/endpoints/programs";
import { routines } from "../../server/endpoints/routines";
import { type OwnedJob, ownedJob } from "../owned-job";
import { asSynced, isTouched, type Kind, type ProgramOrRoutine } from "./edits";
import { listProgramDeletions } from "./mirror";
import {
  type DeviceProgram,
  type DeviceRoutine,
  listPrograms,
  listRoutines,
  recordOrNull,
} from "./server-programs";

// Downloads a client's programs to a phone in device-only mode. Without it, a move to the phone would bring none: the
// response of the move doesn't contain them.

const PULLED = "korvane.programsPulled.";

export interface ProgramCounts {
  program: number;
  routine: number;
}

export const hasPulledServerPrograms = (userId: string): boolean => readDeviceItem(PULLED + userId) === "1";

export const forgetPulledServerPrograms = (userId: string | null | undefined): void => {
  if (userId) writeDeviceItem(PULLED + userId, null);
};

/** Downloads a client's programs when device-only mode begins; once per client, however many callers. */
export async function pullServerProgramsOnce(
  userId: string | null | undefined,
): Promise<ProgramCounts | null> {
  if (!userId) return null;
  // Bound before waiting for the mutex: another account may sign in meanwhile.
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
  // Uploaded records that were created here are already present, under their local ids.
  const storedRecords = [
    ...(await job.list<DeviceProgram>("program")),
    ...(await job.list<DeviceRoutine>("routine")),
  ];
  // Tombstones: deleted here, but still on the server.
  const notWanted = new Set([
    ...storedRecords.map(({ serverId }) => serverId).filter(Boolean),
    ...listProgramDeletions().map(({ id }) => id),
  ]);

  for (const listed of await listPrograms(job.options)) {
    if ((userId && listed.createdById !== userId) || notWanted.has(listed.id)) continue;
    const program = await recordOrNull(programs.get(listed.id, job.options));
    if (!program) continue;
    const { routines: days, createdBy: _, _count: __, canEdit: ___, ...kept } = program;
    if (await store(job, "program", kept)) counts.program += 1;
    for (const day of days ?? [])
      if (day.id && !notWanted.has(day.id) && (await pullRoutine(job, day, program.id))) counts.routine += 1;
  }
  for (const routine of await listRoutines(job.options)) {
    const isOwn = !userId || (routine.ownerId ?? routine.createdById) === userId;
    if (routine.programId || !isOwn || notWanted.has(routine.id)) continue;
    if (await pullRoutine(job, routine, null)) counts.routine += 1;
  }
  return counts;
}

/**
 * Whether the server's version replaces the stored one. The mirror may be stale, after an edit on another device or
 * after a coach's plan became the client's own, and it isn't refreshed from now on.
 */
const isWanted = (
  storedRecord: ProgramOrRoutine | null,
  { updatedAt, createdById }: Program | Routine,
): boolean =>
  !storedRecord ||
  (Boolean(storedRecord.pulledAt) &&
    !isTouched(storedRecord) &&
    (storedRecord.knownVersion !== (updatedAt ?? null) || storedRecord.createdById !== createdById));

const store = (job: OwnedJob, kind: Kind, record: ProgramOrRoutine): Promise<boolean> =>
  serially(`${kind} ${record.id}`, async () => {
    if (!isWanted(await job.get<ProgramOrRoutine>(kind, record.id), record)) return false;
    await job.put(kind, record.id, asSynced(kind, record));
    return true;
  });

async function pullRoutine(job: OwnedJob, listed: Routine, programId: string | null): Promise<boolean> {
  const { id = "" } = listed;
  if (!isWanted(await job.get<ProgramOrRoutine>("routine", id), listed)) return false;
  const routine = await recordOrNull(routines.get(id, job.options));
  if (!routine) return false;
  const { createdBy: _, program: __, supplements: ___, nutrition: ____, ...kept } = routine;
  return store(job, "routine", { ...kept, programId: programId ?? routine.programId ?? null });
}
