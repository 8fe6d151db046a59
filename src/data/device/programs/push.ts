import { localizedName, unwrap } from "@/domain/replies";
import { programs } from "../../server/endpoints/programs";
import { routines } from "../../server/endpoints/routines";
import { isRefusal, isServerError } from "../failure-kinds";
import { rememberSyncedServerId } from "../outbox";
import { type OwnedJob, ownedJob } from "../owned-job";
import {
  clearUnsentDayOrders,
  hasUnsentDayOrder,
  markDayOrderUnsent,
  markReorderedPrograms,
  programsWithUnsentDays,
  sendDayOrders,
} from "./day-order";
import {
  changedElsewhere,
  changedFields,
  contentOf,
  editsOf,
  isTouched,
  markSynced,
  matchesSnapshot,
  saveSyncFields,
  uploadedIdOf,
} from "./edits";
import { findOrCreateRoutine } from "./find-or-create";
import type { ProgramDeletion } from "./mirror";
import { adoptRowIds, adoptServerIds, haveRowsMoved } from "./server-ids";
import {
  type Content,
  type DeviceProgram,
  type DeviceRoutine,
  nullIfNotFound,
  oldestFirst,
  recordOrNull,
  sortRoutines,
} from "./server-programs";
import { uploadEdits, uploadProgram, uploadRoutine } from "./upload-record";

interface PushOptions {
  deletions?: readonly ProgramDeletion[];
  /** Added to the name of a conflict copy. */
  offlineCopySuffix?: string;
}

export interface PushOutcome {
  synced: number;
  conflicts: number;
}

const isLocalId = (id: string | null | undefined): boolean => String(id ?? "").startsWith("local-");

/**
 * Uploads what was created and edited in the mirror, and repeats the `deletions` on the server. If the server refuses a
 * record, the others are sent all the same, but then this rejects, and the refused one stays unsent.
 *
 * It may be interrupted at any step, so its progress is stored on the records (`SyncFields`). Otherwise a retry would
 * create records twice, and take its own edits for a conflict.
 */
export async function pushOfflineProgramChanges({
  deletions = [],
  offlineCopySuffix = "offline copy",
}: PushOptions = {}): Promise<PushOutcome> {
  const job = ownedJob();
  const outcome: PushOutcome = { synced: 0, conflicts: 0 };
  const failures: unknown[] = [];
  /** Keeps refusals and server errors for the end, so that other records are still sent. Any other error is thrown. */
  const nullIfRefused = <Answer>(sending: Promise<Answer>): Promise<Answer | null> =>
    sending.catch((error) => {
      if (!isRefusal(error) && !isServerError(error)) throw error;
      failures.push(error);
      return null;
    });
  for (const { kind, id } of deletions) {
    const endpoint = kind === "program" ? programs : routines;
    await nullIfRefused(nullIfNotFound<unknown>(endpoint.remove(id, job.options)));
    outcome.synced += 1;
  }

  const allPrograms = oldestFirst(await job.list<DeviceProgram>("program"));
  const allRoutines = sortRoutines(await job.list<DeviceRoutine>("routine"));
  const serverIds = new Map<string, string>();

  for (const program of allPrograms) {
    if (program.local) {
      const id = uploadedIdOf("program", program) ?? (await nullIfRefused(uploadProgram(job, program)));
      if (!id) continue;
      serverIds.set(program.id, id);
      outcome.synced += 1;
    } else if (isTouched(program) && (await nullIfRefused(uploadEdits(job, "program", program.id))))
      outcome.synced += 1;
  }

  const serverProgramOf = ({ programId }: DeviceRoutine): string | null => {
    if (!programId) return null;
    return serverIds.get(programId) ?? (isLocalId(programId) ? null : programId);
  };
  await markReorderedPrograms(job, allPrograms, allRoutines);
  const newDays = new Map<string, string>();
  for (const routine of allRoutines) {
    const programId = serverProgramOf(routine);
    if (routine.programId && !programId) continue;
    const sent = await nullIfRefused(
      routine.local
        ? pushNewRoutine(job, routine, programId)
        : pushRoutine(job, routine, programId, offlineCopySuffix),
    );
    if (!sent) continue;
    // After an earlier failure, a new day was created behind the others.
    if (routine.local && routine.listedBefore && routine.programId)
      await markDayOrderUnsent(job, routine.programId);
    if (routine.local) newDays.set(routine.id, sent.id);
    // The conflict copy goes beside the original.
    if (sent.isConflict && routine.programId) await markDayOrderUnsent(job, routine.programId);
    outcome[sent.isConflict ? "conflicts" : "synced"] += 1;
  }

  await sendDayOrders(job, hasUnsentDayOrder);
  // The order stays unsent where the server still lacks days: refused ones, or those created during the push.
  await clearUnsentDayOrders(job, await programsWithUnsentDays(job));
  // A backup may still contain the local ids.
  for (const [id, serverId] of serverIds) await rememberSyncedServerId(id, serverId);
  // Last: a refresh skips records while they are `local`. Later it may overwrite them, and with them an unsent order.
  await adoptServerIds(job, serverIds, newDays);
  // A server error first: it is retried sooner than a refusal.
  if (failures.length > 0) throw failures.find(isServerError) ?? failures[0];
  return outcome;
}

interface SentRoutine {
  id: string;
  isConflict?: boolean;
}

async function pushNewRoutine(
  job: OwnedJob,
  routine: DeviceRoutine,
  programId: string | null,
): Promise<SentRoutine> {
  const id = uploadedIdOf("routine", routine) ?? (await uploadRoutine(job, routine, programId));
  // Workouts may still refer to the local id, and take the routine for deleted if that can't be resolved.
  await rememberSyncedServerId(routine.id, id);
  return { id };
}

/** Detaches a day on the server that was removed from its program here. */
async function detachFromFormerProgram(
  job: OwnedJob,
  { id, programId, pulledProgramId }: DeviceRoutine,
): Promise<void> {
  if (pulledProgramId && pulledProgramId !== programId)
    await nullIfNotFound(programs.detachRoutine(pulledProgramId, id, job.options));
}

/** Pushes the edits of a routine that the server has. After a conflict, they go to a conflict copy. */
async function pushRoutine(
  job: OwnedJob,
  routine: DeviceRoutine,
  programId: string | null,
  suffix: string,
): Promise<SentRoutine | null> {
  if (!isTouched(routine)) return null;
  const serverRoutine = await recordOrNull(routines.get(routine.id, job.options));
  if (!serverRoutine) {
    // It was deleted on the server, so the next refresh removes it here, too.
    await markSynced(job, "routine", routine);
    return null;
  }

  const isEdited = !matchesSnapshot("routine", routine);
  const isEditedElsewhere = changedElsewhere(serverRoutine, routine);
  // Until the next refresh the device shows its own version, so later edits go to the conflict copy, too.
  if (routine.conflictCopyId || (isEdited && isEditedElsewhere)) {
    const id = await pushConflictCopy(job, routine, programId, suffix);
    await markSynced(job, "routine", routine, { answer: serverRoutine });
    await saveSyncFields(job, "routine", routine.id, { listedBefore: undefined });
    return { id, isConflict: true };
  }

  await detachFromFormerProgram(job, routine);
  // After a lost response, the server may have an edit that was undone here since. If somebody else has edited the day,
  // too, nothing but the undone fields is sent.
  const undone = isEdited ? {} : editsOf("routine", routine, serverRoutine);
  if (!isEdited && (isEditedElsewhere || Object.keys(undone).length === 0)) {
    await sendContent(job, routine, undone);
    // Their version isn't in the mirror until the next refresh, so an edit made before still has to conflict with it.
    await markSynced(job, "routine", routine, isEditedElsewhere ? {} : { answer: serverRoutine });
    return { id: routine.id };
  }

  const content = contentOf(routine);
  const serverContent = contentOf(serverRoutine);
  await saveSyncFields(job, "routine", routine.id, {
    knownVersion: serverRoutine.updatedAt,
    pulled: serverContent,
    sent: content,
  });
  // An edit that was repeated on the server isn't sent: all rows would get new ids, and open screens have the old ones.
  const isOnServer =
    Object.keys(changedFields(content, serverContent)).length === 0 && !haveRowsMoved(routine, serverRoutine);
  if (isOnServer) await adoptRowIds(job, routine, serverRoutine);
  const answer = isOnServer ? serverRoutine : await sendContent(job, routine, content);
  await markSynced(job, "routine", routine, { content, answer });
  return { id: routine.id };
}

/** Sends fields of a routine, and takes over the new ids of its rows. */
async function sendContent(job: OwnedJob, routine: DeviceRoutine, { exercises, ...details }: Content) {
  if (Object.keys(details).length > 0) await routines.update(routine.id, details, job.options);
  if (!Array.isArray(exercises)) return null;
  const answer = await routines.replaceExercises(routine.id, { exercises }, job.options);
  await adoptRowIds(job, routine, unwrap(answer));
  return answer;
}

/** Leaves the server's version as it is, and creates or updates the conflict copy beside it. Returns the copy's id. */
async function pushConflictCopy(
  job: OwnedJob,
  routine: DeviceRoutine,
  programId: string | null,
  suffix: string,
): Promise<string> {
  const { exercises, ...details } = contentOf(routine);
  const name = `${localizedName(routine.name) || "Routine"} (${suffix})`;
  const copy = { ...routine, serverId: routine.conflictCopyId };
  const id = await findOrCreateRoutine(job, copy, programId, name);
  await saveSyncFields(job, "routine", routine.id, { conflictCopyId: id, serverId: undefined });
  // An earlier push may have created the copy from an older version. What was edited in the copy itself stays.
  const edited = changedFields(details, routine.copied);
  if (Object.keys(edited).length > 0)
    await routines.update(id, { ...edited, ...("name" in edited && { name }) }, job.options);
  await saveSyncFields(job, "routine", routine.id, { copied: details });
  await routines.replaceExercises(id, { exercises }, job.options);
  return id;
}
