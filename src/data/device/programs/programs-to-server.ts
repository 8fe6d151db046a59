import type { WorkoutLog } from "@/domain/training/records";
import { serially } from "../../serially";
import { programs } from "../../server/endpoints/programs";
import { routines } from "../../server/endpoints/routines";
import { rememberSyncedServerId } from "../outbox";
import { type OwnedJob, ownedJob } from "../owned-job";
import { keepTrainingChoice } from "../training-choices";
import { matchEarlierUploads } from "./earlier-uploads";
import {
  asSynced,
  contentOf,
  isNewOrTouched,
  isTouched,
  type Kind,
  matchesSnapshot,
  NEVER,
  type ProgramOrRoutine,
  saveSyncFields,
} from "./edits";
import { forgetProgramDeletions, listProgramDeletions } from "./mirror";
import type { ProgramCounts } from "./pull";
import {
  type DeviceProgram,
  type DeviceRoutine,
  ignoreRefusal,
  oldestFirst,
  sortRoutines,
} from "./server-programs";
import { uploadProgram, uploadRoutine } from "./upload-record";

// Uploads programs and routines in a move from this phone to the server. `move-to-server.ts` calls these steps in an
// order in which no program is removed here before the server has it.

/**
 * Uploads programs when a client leaves device-only mode. Records created here stay, with their server ids, until the
 * server has switched modes, so that a retry updates them.
 */
export async function pushDeviceProgramsToServer(job = ownedJob()): Promise<ProgramCounts> {
  await matchEarlierUploads(job);
  const counts: ProgramCounts = { program: 0, routine: 0 };
  const allRoutines = sortRoutines(await job.list<DeviceRoutine>("routine"));

  for (const program of oldestFirst(await job.list<DeviceProgram>("program"))) {
    if (!program.local && !isTouched(program)) continue;
    const serverId = await uploadProgram(job, program);
    counts.program += 1;
    if (!program.local) continue;
    // A backup may still contain the local id.
    await rememberSyncedServerId(program.id, serverId);
    for (const day of allRoutines.filter(({ programId }) => programId === program.id)) {
      await uploadRoutine(job, day, serverId);
      counts.routine += 1;
    }
  }
  for (const routine of allRoutines) {
    if (routine.local ? routine.programId : (routine.updatedAt ?? "") <= (routine.pulledAt ?? "")) continue;
    await uploadRoutine(job, routine, null);
    counts.routine += 1;
  }
  await replaceLocalRoutineIds(job);
  return counts;
}

/**
 * Repeats local deletions on the server, unless another phone has uploaded the data since: they may be in use there.
 */
export async function sendDeletions(job: OwnedJob, isOthers: boolean): Promise<void> {
  for (const { kind, id } of listProgramDeletions()) {
    const endpoint = kind === "program" ? programs : routines;
    if (!isOthers) await ignoreRefusal(endpoint.remove(id, job.options));
    job.check();
    forgetProgramDeletions([id]);
  }
}

/** Replaces local routine ids in workouts, which the server never knew. */
async function replaceLocalRoutineIds(job: OwnedJob): Promise<void> {
  const serverIds = new Map<string, string>();
  for (const { id, local, serverId } of await job.list<DeviceRoutine>("routine"))
    if (local && serverId) serverIds.set(id, serverId);
  // For workouts in progress, and for queued ones.
  for (const [id, serverId] of serverIds) await rememberSyncedServerId(id, serverId);
  const renamed = (await job.entries<WorkoutLog>("workoutLog")).flatMap(
    ([key, log]): [string, WorkoutLog][] => {
      const routineId = serverIds.get(log.routineId ?? "");
      return routineId ? [[key, { ...log, routineId }]] : [];
    },
  );
  // In one write: a restored backup may hold years of them.
  await job.putAll("workoutLog", renamed);
}

/**
 * Snapshots new days before they are uploaded with the other records. The server accepts each only once, and a lost
 * response doesn't tell whether it has.
 */
export async function snapshotNewDays(job: OwnedJob, days: readonly DeviceRoutine[]): Promise<void> {
  for (const day of days) {
    const sent = contentOf(day);
    await saveSyncFields(job, "routine", day.id, { pulled: day.pulled ?? sent, sent });
  }
}

/** Makes uploaded days part of the mirror, no longer `local`. Edits made since the first upload stay unsent. */
export async function moveDaysToMirror(job: OwnedJob, days: readonly DeviceRoutine[]): Promise<void> {
  for (const { id, programId, updatedAt } of days)
    await serially(`routine ${id}`, async () => {
      const day = await job.get<DeviceRoutine>("routine", id);
      if (!day?.local) return;
      const mirrored: DeviceRoutine = { ...day, local: undefined, pulledProgramId: programId };
      const isAsSent = day.updatedAt === updatedAt && matchesSnapshot("routine", day);
      await job.put(
        "routine",
        id,
        isAsSent ? asSynced("routine", { ...mirrored, sent: undefined }) : { ...mirrored, pulledAt: NEVER },
      );
    });
}

/**
 * Removes the programs created here from the device, once the server has them and holds the client's data; returns
 * whether unsynced records remain. A program with such a record stays whole: a day can't be sent without it, and it
 * would show without its other days.
 */
export async function removeUploadedPrograms(job: OwnedJob): Promise<boolean> {
  const programs = await job.list<DeviceProgram>("program");
  const routines = await job.list<DeviceRoutine>("routine");
  const staying = new Set([
    ...programs.filter(isNewOrTouched).map(({ id }) => id),
    ...routines.filter(isNewOrTouched).flatMap(({ id, programId }) => [id, programId ?? id]),
  ]);
  const remove = async (kind: Kind, { id, local, serverId }: ProgramOrRoutine) => {
    if (!local || !serverId) return;
    job.check();
    keepTrainingChoice(id, serverId);
    await job.remove(kind, id);
  };
  for (const program of programs) if (!staying.has(program.id)) await remove("program", program);
  for (const routine of routines)
    if (!staying.has(routine.id) && !staying.has(routine.programId ?? "")) await remove("routine", routine);
  return staying.size > 0;
}
