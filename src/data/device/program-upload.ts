import { programs } from "../server/endpoints/programs";
import { routines } from "../server/endpoints/routines";
import { type OwnedJob, ownedJob } from "./owned-job";
import type { ProgramCounts } from "./program-pull";
import { createdProgram, createdRoutine } from "./program-sync";
import { type DeviceProgram, type DeviceRoutine, exercisesForServer, unlessMissing } from "./server-programs";

const isBelow =
  ({ id }: DeviceProgram) =>
  (routine: DeviceRoutine) =>
    routine.programId === id;
const byOrder = (a: DeviceRoutine, b: DeviceRoutine) =>
  Number(a.orderInProgram ?? 0) - Number(b.orderInProgram ?? 0);

/**
 * Creates on the server what was made on the device, when a client leaves the device-only mode. The records stay,
 * with the server's ids, until the server has switched; sent again, they are updated.
 */
export async function pushDeviceProgramsToServer(): Promise<ProgramCounts> {
  const job = ownedJob();
  const counts: ProgramCounts = { program: 0, routine: 0 };
  const all = (await job.list<DeviceRoutine>("routine")).sort(byOrder);

  for (const program of await job.list<DeviceProgram>("program")) {
    if (!program.local) continue;
    const isKnown = Boolean(program.serverId);
    const serverId = await createdProgram(job, program);
    const { title, description, coverImage } = program;
    if (isKnown)
      await unlessMissing(programs.update(serverId, { title, description, coverImage }, job.options));
    counts.program += 1;
    for (const routine of all.filter(isBelow(program))) {
      await uploadRoutine(job, routine, serverId);
      counts.routine += 1;
    }
  }
  for (const routine of all) {
    if (routine.local && !routine.programId) await uploadRoutine(job, routine, null);
    else if (!routine.local && (routine.updatedAt ?? "") > (routine.pulledAt ?? ""))
      await uploadExercises(job, routine, routine.id);
    else continue;
    counts.routine += 1;
  }
  return counts;
}

async function uploadRoutine(job: OwnedJob, routine: DeviceRoutine, programId: string | null): Promise<void> {
  const name = typeof routine.name === "string" && routine.name ? routine.name : "Routine";
  const isKnown = Boolean(routine.serverId);
  const serverId = await createdRoutine(job, routine, programId, name);
  const { description, coverImage } = routine;
  if (isKnown) await unlessMissing(routines.update(serverId, { name, description, coverImage }, job.options));
  await uploadExercises(job, routine, serverId);
}

/** A routine that the server no longer has is carried by the export instead. */
async function uploadExercises(job: OwnedJob, routine: DeviceRoutine, serverId: string): Promise<void> {
  const exercises = exercisesForServer(routine.exercises);
  if (exercises.length > 0)
    await unlessMissing(routines.replaceExercises(serverId, { exercises }, job.options));
}

/** Removes what has been created on the server, once the server holds the client's data. */
export async function removePushedPrograms(): Promise<void> {
  const job = ownedJob();
  for (const kind of ["program", "routine"] as const)
    for (const { id, local, serverId } of await job.list<DeviceProgram>(kind))
      if (local && serverId) await job.remove(kind, id);
}
