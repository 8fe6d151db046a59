import { localizedName } from "@/domain/replies";
import { byPlaceInProgram } from "@/domain/training/program-days";
import type { WorkoutLog } from "@/domain/training/records";
import { programs } from "../../server/endpoints/programs";
import { routines } from "../../server/endpoints/routines";
import { rememberSyncedServerId } from "../outbox";
import { type OwnedJob, ownedJob } from "../owned-job";
import type { ProgramCounts } from "./pull";
import { type DeviceProgram, type DeviceRoutine, unlessMissing } from "./server-programs";
import { agreed, contentOf, createdProgram, createdRoutine, detailsOf, hasDeviceEdits } from "./sync";

const isBelow =
  ({ id }: DeviceProgram) =>
  (routine: DeviceRoutine) =>
    routine.programId === id;

/**
 * Sends what was made and edited on the device, when a client leaves the device-only mode. Records made here stay,
 * with the server's ids, until the server has switched; sent again, they are updated.
 */
export async function pushDeviceProgramsToServer(): Promise<ProgramCounts> {
  const job = ownedJob();
  const counts: ProgramCounts = { program: 0, routine: 0 };
  const all = (await job.list<DeviceRoutine>("routine")).sort(byPlaceInProgram);

  for (const program of await job.list<DeviceProgram>("program")) {
    if (!program.local && !hasDeviceEdits(program)) continue;
    const serverId = await uploadProgram(job, program);
    counts.program += 1;
    if (!program.local) continue;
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

/** A copy that the server no longer has is carried by the export; a record made here is not, so it has to arrive. */
const arrival = <Answer>(
  { local }: DeviceProgram | DeviceRoutine,
  work: Promise<Answer>,
): Promise<Answer | null> => (local ? work : unlessMissing(work));

async function uploadProgram(job: OwnedJob, program: DeviceProgram): Promise<string> {
  const content = detailsOf(program);
  const isNew = program.local && !program.serverId;
  const serverId = program.local ? await createdProgram(job, program) : program.id;
  const answer = isNew ? null : await arrival(program, programs.update(serverId, content, job.options));
  await agreed(job, "program", program, { content, answer });
  // A backup still has it under the old one.
  if (program.local) await rememberSyncedServerId(program.id, serverId);
  return serverId;
}

async function uploadRoutine(job: OwnedJob, routine: DeviceRoutine, programId: string | null): Promise<void> {
  const { exercises, name = "Routine", ...details } = contentOf(routine);
  const isNew = routine.local && !routine.serverId;
  const serverId = routine.local
    ? await createdRoutine(job, routine, programId, localizedName(name) || "Routine")
    : routine.id;
  let answer = isNew
    ? null
    : await arrival(routine, routines.update(serverId, { name, ...details }, job.options));
  if (exercises.length > 0)
    answer = await arrival(routine, routines.replaceExercises(serverId, { exercises }, job.options));
  await agreed(job, "routine", routine, { answer });
}

/**
 * Removes what has been created on the server, once the server holds the client's data. Answers whether something was
 * made or edited since, which it doesn't know yet.
 */
export async function removePushedPrograms(): Promise<boolean> {
  const job = ownedJob();
  let isMoreUnsent = false;
  for (const kind of ["program", "routine"] as const)
    for (const record of await job.list<DeviceProgram>(kind)) {
      const isUnsent = hasDeviceEdits(record) || (record.local && !record.serverId);
      if (isUnsent) isMoreUnsent = true;
      else if (record.local) await job.remove(kind, record.id);
    }
  return isMoreUnsent;
}
