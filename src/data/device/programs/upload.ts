import type { WorkoutLog } from "@/domain/training/records";
import { serially } from "@/platform/serially";
import { programs } from "../../server/endpoints/programs";
import { routines } from "../../server/endpoints/routines";
import { rememberSyncedServerId } from "../outbox";
import { type OwnedJob, ownedJob } from "../owned-job";
import { keepTrainingChoice } from "../training-choices";
import { asCopied, contentOf, isAsPulled, isTouched, type Kind, note, type Synced } from "./edits";
import { forgetProgramDeletions, listProgramDeletions } from "./mirror";
import type { ProgramCounts } from "./pull";
import { noteSentBefore } from "./sent-before";
import {
  type DeviceProgram,
  type DeviceRoutine,
  inOrder,
  oldestFirst,
  unlessRefused,
} from "./server-programs";
import { NEVER, uploadProgram, uploadRoutine } from "./sync";

const isBelow =
  ({ id }: DeviceProgram) =>
  (routine: DeviceRoutine) =>
    routine.programId === id;

/**
 * Sends what was made and edited on the device, when a client leaves the device-only mode. Records made here stay,
 * with the server's ids, until the server has switched; sent again, they are updated.
 */
export async function pushDeviceProgramsToServer(job = ownedJob()): Promise<ProgramCounts> {
  await noteSentBefore(job);
  const counts: ProgramCounts = { program: 0, routine: 0 };
  const all = inOrder(await job.list<DeviceRoutine>("routine"));

  for (const program of oldestFirst(await job.list<DeviceProgram>("program"))) {
    if (!program.local && !isTouched(program)) continue;
    const serverId = await uploadProgram(job, program);
    counts.program += 1;
    if (!program.local) continue;
    // A backup still has it under the old one.
    await rememberSyncedServerId(program.id, serverId);
    for (const routine of all.filter(isBelow(program))) {
      await uploadRoutine(job, routine, serverId);
      counts.routine += 1;
    }
  }
  for (const routine of all) {
    if (routine.local ? routine.programId : (routine.updatedAt ?? "") <= (routine.pulledAt ?? "")) continue;
    await uploadRoutine(job, routine, null);
    counts.routine += 1;
  }
  await nameSentPlans(job);
  return counts;
}

/**
 * Deletes on the server what was deleted here. Not once another phone has brought the data there: somebody may go on with
 * it.
 */
export async function sendDeletions(job: OwnedJob, isOthers: boolean): Promise<void> {
  for (const { kind, id } of listProgramDeletions()) {
    const all = kind === "program" ? programs : routines;
    if (!isOthers) await unlessRefused(all.remove(id, job.options));
    job.check();
    forgetProgramDeletions([id]);
  }
}

/** Workouts made here name their plan by its old id, which the server never knew. */
async function nameSentPlans(job: OwnedJob): Promise<void> {
  const serverIds = new Map<string, string>();
  for (const { id, local, serverId } of await job.list<DeviceRoutine>("routine"))
    if (local && serverId) serverIds.set(id, serverId);
  // For workouts under way, and for those that wait to be sent.
  for (const [id, serverId] of serverIds) await rememberSyncedServerId(id, serverId);
  const renamed = (await job.entries<WorkoutLog>("workoutLog")).flatMap(
    ([key, log]): [string, WorkoutLog][] => {
      const routineId = serverIds.get(log.routineId ?? "");
      return routineId ? [[key, { ...log, routineId }]] : [];
    },
  );
  // Whoever has taken over a backup may have years of them.
  await job.putAll("workoutLog", renamed);
}

/**
 * Notes what the new days hold that are about to go along with the records. The server takes each only once, and whether it
 * has, a lost answer doesn't tell.
 */
export async function noteDaysOnTheirWay(job: OwnedJob, days: readonly DeviceRoutine[]): Promise<void> {
  for (const day of days) {
    const sent = contentOf(day);
    await note(job, "routine", day.id, { pulled: day.pulled ?? sent, sent });
  }
}

/** These days are there by now, and here are their copies. What was changed in one since it went first is still to be sent. */
export async function keepAsCopies(job: OwnedJob, days: readonly DeviceRoutine[]): Promise<void> {
  for (const { id, programId, updatedAt } of days)
    await serially(`routine ${id}`, async () => {
      const day = await job.get<DeviceRoutine>("routine", id);
      if (!day?.local) return;
      const copy: DeviceRoutine = { ...day, local: undefined, pulledProgramId: programId };
      const isAsSent = day.updatedAt === updatedAt && isAsPulled("routine", day);
      await job.put(
        "routine",
        id,
        isAsSent ? asCopied("routine", { ...copy, sent: undefined }) : { ...copy, pulledAt: NEVER },
      );
    });
}

/**
 * Removes what has been created on the server, once the server holds the client's data. Answers whether something was
 * made or edited since, which it doesn't know yet. Until that has arrived its whole program stays: a day can't be sent
 * without it, and whoever looks at it sees all the others.
 */
export async function removePushedPrograms(job: OwnedJob): Promise<boolean> {
  const programs = await job.list<DeviceProgram>("program");
  const routines = await job.list<DeviceRoutine>("routine");
  const isUnsent = (record: Synced) => isTouched(record) || Boolean(record.local && !record.serverId);
  const staying = new Set([
    ...programs.filter(isUnsent).map(({ id }) => id),
    ...routines.filter(isUnsent).flatMap(({ id, programId }) => [id, programId ?? id]),
  ]);
  const remove = async (kind: Kind, { id, local, serverId }: Synced) => {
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
