import { localizedName } from "@/domain/replies";
import type { WorkoutLog } from "@/domain/training/records";
import { programs } from "../../server/endpoints/programs";
import { routines } from "../../server/endpoints/routines";
import { changedAt } from "../edit-times";
import { rememberSyncedServerId } from "../outbox";
import type { OwnedJob } from "../owned-job";
import { keepTrainingChoice } from "../training-choices";
import type { ProgramCounts } from "./pull";
import { noteSentBefore } from "./sent-before";
import {
  type DeviceProgram,
  type DeviceRoutine,
  existing,
  inOrder,
  oldestFirst,
  unlessMissing,
} from "./server-programs";
import {
  agreed,
  changedElsewhere,
  contentOf,
  createdProgram,
  createdRoutine,
  detailsOf,
  hasDeviceEdits,
  isAsPulled,
  note,
  type Synced,
} from "./sync";

const isBelow =
  ({ id }: DeviceProgram) =>
  (routine: DeviceRoutine) =>
    routine.programId === id;

interface Upload {
  /** The server keeps its copy, and another phone may have gone on with that. */
  isJoining: boolean;
}

/**
 * Sends what was made and edited on the device, when a client leaves the device-only mode. Records made here stay,
 * with the server's ids, until the server has switched; sent again, they are updated.
 */
export async function pushDeviceProgramsToServer(
  job: OwnedJob,
  { isJoining }: Upload,
): Promise<ProgramCounts> {
  if (isJoining) await noteSentBefore(job);
  const counts: ProgramCounts = { program: 0, routine: 0 };
  const all = inOrder(await job.list<DeviceRoutine>("routine"));

  for (const program of oldestFirst(await job.list<DeviceProgram>("program"))) {
    if (!program.local && !hasDeviceEdits(program)) continue;
    const serverId = await uploadProgram(job, program, { isJoining });
    counts.program += 1;
    if (!program.local) continue;
    for (const routine of all.filter(isBelow(program))) {
      await uploadRoutine(job, routine, { isJoining, programId: serverId });
      counts.routine += 1;
    }
  }
  for (const routine of all) {
    if (routine.local ? routine.programId : (routine.updatedAt ?? "") <= (routine.pulledAt ?? "")) continue;
    await uploadRoutine(job, routine, { isJoining, programId: null });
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

/** Whether the server may know of later edits. What this phone has begun to make there it has to end first. */
const mayBeNewerThere = ({ local, serverId, listedBefore, pulledAt }: Synced): boolean =>
  !local || (Boolean(serverId) && (!listedBefore || Boolean(pulledAt)));

/** The server's version is later than the edit made here, and isn't the one that was edited. */
const isNewer = (theirs: Synced, ours: Synced): boolean =>
  changedAt(theirs) > changedAt(ours) && theirs.updatedAt !== ours.knownVersion;

async function uploadProgram(job: OwnedJob, program: DeviceProgram, { isJoining }: Upload): Promise<string> {
  const content = detailsOf(program);
  const isNew = program.local && !program.serverId;
  const serverId = program.local ? await createdProgram(job, program) : program.id;
  const theirs =
    isJoining && mayBeNewerThere(program) ? await existing(programs.get(serverId, job.options)) : null;
  // On a slow phone an edit seems older than what this phone itself has sent before.
  const isTheirs = theirs && !isAsPulled("program", { ...theirs, pulled: program.pulled });
  if (isTheirs && isNewer(theirs, program)) await agreed(job, "program", program, { answer: theirs });
  else {
    const answer = isNew ? null : await arrival(program, programs.update(serverId, content, job.options));
    await agreed(job, "program", program, { content, answer });
  }
  // A backup still has it under the old one.
  if (program.local) await rememberSyncedServerId(program.id, serverId);
  return serverId;
}

async function uploadRoutine(
  job: OwnedJob,
  routine: DeviceRoutine,
  { isJoining, programId }: Upload & { programId: string | null },
): Promise<void> {
  const content = contentOf(routine);
  const { exercises, name = "Routine", ...details } = content;
  const isNew = routine.local && !routine.serverId;
  const serverId = routine.local
    ? await createdRoutine(job, routine, programId, localizedName(name) || "Routine")
    : routine.id;
  const theirs =
    isJoining && mayBeNewerThere(routine) ? await existing(routines.get(serverId, job.options)) : null;
  if (theirs && isNewer(theirs, routine) && changedElsewhere(theirs, routine))
    return agreed(job, "routine", routine, { answer: theirs });
  // It goes in two parts. Should this break off between them, what the server has then is no one else's.
  if (theirs) await note(job, "routine", routine.id, { pulled: contentOf(theirs), sent: content });
  let answer = isNew
    ? null
    : await arrival(routine, routines.update(serverId, { name, ...details }, job.options));
  // One that was emptied here is empty there, too.
  if (!isNew || exercises.length > 0)
    answer = await arrival(routine, routines.replaceExercises(serverId, { exercises }, job.options));
  await agreed(job, "routine", routine, { content, answer });
}

/**
 * Removes what has been created on the server, once the server holds the client's data. Answers whether something was
 * made or edited since, which it doesn't know yet.
 */
export async function removePushedPrograms(job: OwnedJob): Promise<boolean> {
  let isMoreUnsent = false;
  for (const kind of ["program", "routine"] as const)
    for (const record of await job.list<DeviceProgram>(kind)) {
      const isUnsent = hasDeviceEdits(record) || (record.local && !record.serverId);
      if (isUnsent) isMoreUnsent = true;
      else if (record.local) {
        job.check();
        if (record.serverId) keepTrainingChoice(record.id, record.serverId);
        await job.remove(kind, record.id);
      }
    }
  return isMoreUnsent;
}
