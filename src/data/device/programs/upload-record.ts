import { type Reply, unwrap } from "@/domain/replies";
import type { Routine } from "@/domain/training/records";
import { programs } from "../../server/endpoints/programs";
import { routines } from "../../server/endpoints/routines";
import type { OwnedJob } from "../owned-job";
import {
  contentIn,
  editsOf,
  isTouched,
  type Kind,
  markSynced,
  type ProgramOrRoutine,
  saveSyncFields,
} from "./edits";
import { findOrCreateProgram, findOrCreateRoutine } from "./find-or-create";
import { adoptRowIds } from "./server-ids";
import { type DeviceProgram, type DeviceRoutine, nullIfNotFound, recordOrNull } from "./server-programs";

// Uploads one program or routine. If it was edited on the server, too, the two versions are merged (`editsOf`).

/** Uploads the edits made since the last sync; false if the record was deleted on the server. */
export async function uploadEdits(job: OwnedJob, kind: Kind, id: string, serverId = id): Promise<boolean> {
  const record = await job.get<ProgramOrRoutine>(kind, id);
  // Don't resend what an earlier try has delivered: it may have been edited on the server since.
  if (!record || (record.pulledAt && !isTouched(record))) return true;
  const endpoint = kind === "program" ? programs : routines;
  const reading = endpoint.get(serverId, job.options) as Promise<Reply<ProgramOrRoutine>>;
  const serverRecord = await recordOrNull(reading);
  if (!serverRecord) {
    if (record.local) {
      // It was just created or found there, so a 404 is an error.
      await reading;
      throw new Error(`The server gave no ${kind} "${serverId}"`);
    }
    // The next refresh removes it here, too.
    await markSynced(job, kind, record);
    return false;
  }
  const content = contentIn(kind, record);
  const serverContent = contentIn(kind, serverRecord);
  const sent = editsOf(kind, record, serverRecord);
  // Up to two requests follow. If the second one fails, the half-updated record must not look like a conflict.
  const replaced = Object.fromEntries(Object.keys(sent).map((field) => [field, serverContent[field]]));
  await saveSyncFields(job, kind, id, {
    pulled: { ...content, ...replaced },
    sent,
    knownVersion: serverRecord.updatedAt ?? null,
  });
  const { exercises, ...details } = sent;
  const nullIfDeleted = (work: Promise<unknown>) => (record.local ? work : nullIfNotFound(work));
  let answer: unknown = serverRecord;
  if (Object.keys(details).length > 0)
    answer = await nullIfDeleted(endpoint.update(serverId, details, job.options));
  if (Array.isArray(exercises))
    answer = await nullIfDeleted(routines.replaceExercises(serverId, { exercises }, job.options));
  // If no exercises are sent, the server has its rows already, perhaps from a try whose response got lost.
  const rowsFrom = (Array.isArray(exercises) ? answer : serverRecord) as Reply<Routine>;
  if (kind === "routine") await adoptRowIds(job, record as DeviceRoutine, unwrap(rowsFrom));
  await markSynced(job, kind, record, { content, answer: answer as Reply<{ updatedAt?: string }> });
  return true;
}

/** Uploads a program, creating it first if it is local; returns its server id. Its days follow separately. */
export async function uploadProgram(job: OwnedJob, program: DeviceProgram): Promise<string> {
  const serverId = program.local ? await findOrCreateProgram(job, program) : program.id;
  await uploadEdits(job, "program", program.id, serverId);
  return serverId;
}

/** The same for a routine. */
export async function uploadRoutine(
  job: OwnedJob,
  routine: DeviceRoutine,
  programId: string | null,
): Promise<string> {
  const serverId = routine.local ? await findOrCreateRoutine(job, routine, programId) : routine.id;
  await uploadEdits(job, "routine", routine.id, serverId);
  return serverId;
}
