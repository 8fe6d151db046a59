import { idIn, localizedName, type Reply, unwrap } from "@/domain/replies";
import type { Program, Routine } from "@/domain/training/records";
import { isOwnProgram } from "@/domain/training/training-poster";
import { isoNow } from "@/platform/clock";
import { serially } from "@/platform/serially";
import { programs } from "../../server/endpoints/programs";
import { routines } from "../../server/endpoints/routines";
import { isRefusal, isServerError } from "../failure-kinds";
import { rememberSyncedServerId } from "../outbox";
import { type OwnedJob, ownedJob } from "../owned-job";
import {
  asSynced,
  changedElsewhere,
  changedFields,
  contentIn,
  contentOf,
  editsOf,
  hasLocalChanges,
  type Kind,
  matchesSnapshot,
  type Synced,
  saveSyncFields,
  uploadedIdOf,
} from "./edits";
import { hasUnsyncedProgramChanges, type ProgramDeletion, rememberProgramDeletion } from "./mirror";
import {
  forgetDueOrders,
  isOrderDue,
  noteDueOrder,
  noteDueOrders,
  programsWithUnsentDays,
  sendOrder,
} from "./order";
import { adoptRowIds, adoptServerIds } from "./server-ids";
import {
  type Content,
  type DeviceProgram,
  type DeviceRoutine,
  latestOf,
  listMadePrograms,
  listMadeRoutines,
  listPrograms,
  listRoutines,
  nullIfNotFound,
  oldestFirst,
  recordOrNull,
  sortRoutines,
  weekLayoutOf,
} from "./server-programs";

// Makes the server's programs and routines editable offline. `refreshProgramMirror` downloads them into a copy on the
// device; `pushOfflineProgramChanges` uploads what was created, edited or deleted in that copy. Without the first,
// programs couldn't be edited offline; without the second, these changes would never leave the device.
// `ProgramOfflineSync` runs both.
//
// If a record was changed on both sides, a push keeps both versions of a routine, the local one as a conflict copy. Of
// a program, the later edit of each field wins. If it was deleted on one side, the other side's edits are dropped.
//
// A push can be interrupted at any step, so its progress is stored on the record (`SyncFields`). Without that, a retry
// would create records twice, and take its own edits for a conflict.

/** Pushes the edits made since the last sync; false if the record was deleted on the server. */
async function sendEdits(job: OwnedJob, kind: Kind, id: string, serverId = id): Promise<boolean> {
  const record = await job.get<Synced>(kind, id);
  // Don't resend what an earlier try has delivered: it may have been edited on the server since.
  if (!record || (record.pulledAt && !hasLocalChanges(record))) return true;
  const all = kind === "program" ? programs : routines;
  const reading = all.get(serverId, job.options) as Promise<Reply<Synced>>;
  const theirs = await recordOrNull(reading);
  if (!theirs) {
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
  const contentThere = contentIn(kind, theirs);
  const sent = editsOf(kind, record, theirs);
  // Up to two requests follow. If the second one fails, the half-updated record must not look like a conflict.
  const replaced = Object.fromEntries(Object.keys(sent).map((field) => [field, contentThere[field]]));
  await saveSyncFields(job, kind, id, {
    pulled: { ...content, ...replaced },
    sent,
    knownVersion: theirs.updatedAt ?? null,
  });
  const { exercises, ...details } = sent;
  const nullIfDeleted = (work: Promise<unknown>) => (record.local ? work : nullIfNotFound(work));
  let answer: unknown = theirs;
  if (Object.keys(details).length > 0)
    answer = await nullIfDeleted(all.update(serverId, details, job.options));
  if (Array.isArray(exercises))
    answer = await nullIfDeleted(routines.replaceExercises(serverId, { exercises }, job.options));
  // If no exercises are sent, the server has its rows already, perhaps from a try whose response got lost.
  const rowsFrom = (Array.isArray(exercises) ? answer : theirs) as Reply<Routine>;
  if (kind === "routine") await adoptRowIds(job, record as DeviceRoutine, unwrap(rowsFrom));
  await markSynced(job, kind, record, { content, answer: answer as Reply<{ updatedAt?: string }> });
  return true;
}

/** Older than any edit. */
export const NEVER = new Date(0).toISOString();

/**
 * Marks the edits in `record` as synced. One made during the push stays unsent, and won't conflict with our own
 * version.
 */
async function markSynced(
  job: OwnedJob,
  kind: Kind,
  record: Synced,
  { content = {}, answer }: { content?: Content; answer?: Reply<{ updatedAt?: string }> } = {},
): Promise<void> {
  const version = unwrap(answer)?.updatedAt ?? null;
  await serially(`${kind} ${record.id}`, async () => {
    const current = await job.get<Synced>(kind, record.id);
    if (!current) return;
    const isUnchanged = current.updatedAt === record.updatedAt;
    await job.put(kind, record.id, {
      ...current,
      knownVersion: version,
      pulled: { ...record.pulled, ...content },
      sent: undefined,
      pulledAt: isUnchanged ? latestOf(isoNow(), version, record.updatedAt) : (current.pulledAt ?? NEVER),
    });
  });
}

/**
 * Downloads the server's programs and routines into the copy, and removes what the server no longer lists. Records with
 * unsynced edits, and those created here, stay as they are.
 */
export async function refreshProgramMirror(): Promise<void> {
  const job = ownedJob();
  const pulledAt = isoNow();
  const seen: Record<Kind, Set<string>> = { program: new Set(), routine: new Set() };
  // A day that was only reordered matches its snapshot, too. So the snapshot counts only if nothing is unsynced.
  const isEdited = (kind: Kind, held: Synced) =>
    hasLocalChanges(held) && (hasUnsyncedProgramChanges() || !matchesSnapshot(kind, held));

  // Records created here keep their local id until a push has ended. Stored under the server id, too, they would show
  // twice.
  const idsOfLocalRecords = [...(await job.list<Synced>("program")), ...(await job.list<Synced>("routine"))]
    .filter(({ local }) => local)
    .map(({ serverId }) => serverId);

  const store = (kind: Kind, record: Synced) =>
    serially(`${kind} ${record.id}`, async () => {
      if (idsOfLocalRecords.includes(record.id)) return;
      seen[kind].add(record.id);
      const held = await job.get<Synced>(kind, record.id);
      if (!held || !isEdited(kind, held)) await job.put(kind, record.id, asSynced(kind, record, pulledAt));
    });
  const storeRoutine = async (id: string, programId?: string) => {
    const routine = await recordOrNull(routines.get(id, job.options));
    if (!routine) return;
    const { program: _, supplements: __, nutrition: ___, ...kept } = routine;
    const belongsTo = programId ?? routine.programId ?? null;
    await store("routine", { ...kept, programId: belongsTo, pulledProgramId: belongsTo });
  };

  // Public programs of others aren't copied.
  const listed = (await listPrograms(job.options)).filter((program) => isOwnProgram(program, job.owner));
  const ownRoutines = (await listRoutines(job.options)).filter(({ createdById, assignedToId }) =>
    [createdById, assignedToId].includes(job.owner),
  );
  const programsOfRoutines = ownRoutines.flatMap(({ programId }) => programId ?? []);
  for (const id of new Set([...listed.map((program) => program.id), ...programsOfRoutines])) {
    const program = await recordOrNull(programs.get(id, job.options));
    if (!program) continue;
    const { routines: days, _count: _, ...kept } = program;
    await store("program", kept);
    for (const day of days ?? []) if (day.id) await storeRoutine(day.id, program.id);
  }
  for (const { id } of ownRoutines) if (!seen.routine.has(id)) await storeRoutine(id);

  for (const kind of ["program", "routine"] as const)
    for (const record of await job.list<Synced>(kind))
      if (!record.local && !seen[kind].has(record.id) && !isEdited(kind, record))
        await job.remove(kind, record.id);
}

interface PushOptions {
  deletions?: readonly ProgramDeletion[];
  offlineCopySuffix?: string;
}

export interface PushOutcome {
  synced: number;
  conflicts: number;
}

const isLocalId = (id: string | null | undefined): boolean => String(id ?? "").startsWith("local-");

/**
 * Uploads what was created and edited in the copy, and repeats the `deletions` on the server. If the server refuses a
 * record, the others are sent all the same, but then this rejects, and the refused one stays unsent.
 */
export async function pushOfflineProgramChanges({
  deletions = [],
  offlineCopySuffix = "offline copy",
}: PushOptions = {}): Promise<PushOutcome> {
  const job = ownedJob();
  const outcome: PushOutcome = { synced: 0, conflicts: 0 };
  const refusals: unknown[] = [];
  /** Keeps refusals and server errors for the end, so that other records are still sent. Any other error is thrown. */
  const nullIfRefused = <Answer>(sending: Promise<Answer>): Promise<Answer | null> =>
    sending.catch((error) => {
      if (!isRefusal(error) && !isServerError(error)) throw error;
      refusals.push(error);
      return null;
    });
  for (const { kind, id } of deletions) {
    const all = kind === "program" ? programs : routines;
    await nullIfRefused(nullIfNotFound<unknown>(all.remove(id, job.options)));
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
    } else if (hasLocalChanges(program) && (await nullIfRefused(sendEdits(job, "program", program.id))))
      outcome.synced += 1;
  }

  const serverProgramOf = ({ programId }: DeviceRoutine): string | null => {
    if (!programId) return null;
    return serverIds.get(programId) ?? (isLocalId(programId) ? null : programId);
  };
  await noteDueOrders(job, allPrograms, allRoutines);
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
    if (routine.local) newDays.set(routine.id, sent.id);
    // The conflict copy goes beside the original.
    if (sent.isConflict && routine.programId) await noteDueOrder(job, routine.programId);
    outcome[sent.isConflict ? "conflicts" : "synced"] += 1;
  }

  await sendOrder(job, isOrderDue);
  // Keeps the flag where the server still lacks days: refused ones, or those created during the push.
  await forgetDueOrders(job, await programsWithUnsentDays(job));
  // A backup may still contain the local ids.
  for (const [id, serverId] of serverIds) await rememberSyncedServerId(id, serverId);
  // Not earlier: a download would overwrite the copies, and with them an unsent order. It skips local records.
  await adoptServerIds(job, serverIds, newDays);
  if (refusals.length > 0) throw refusals[0];
  return outcome;
}

/**
 * Idempotent create: after a lost response, the record is found by its name among the ids that the server didn't list
 * before.
 */
async function createOnce(
  job: OwnedJob,
  kind: Kind,
  record: Synced,
  { name, list, create }: { name: string; list: () => Promise<Synced[]>; create: () => Promise<unknown> },
): Promise<string> {
  const read = (id: string): Promise<Reply<{ id?: string }>> =>
    kind === "program" ? programs.get(id, job.options) : routines.get(id, job.options);
  if (record.serverId && (await recordOrNull(read(record.serverId)))) return record.serverId;
  const listed = await list();
  // If it was deleted on the server since, create it again instead of matching a namesake.
  const listedBefore = record.serverId ? undefined : record.listedBefore;
  const nameOf = (one: object) => (one as { title?: unknown }).title ?? (one as { name?: unknown }).name;
  // It may have been renamed here since.
  const madeAs = record.local && record.pulled ? textOr(nameOf(record.pulled), name) : name;
  const ours = listedBefore && listed.find((one) => !listedBefore.includes(one.id) && nameOf(one) === madeAs);
  if (!listedBefore)
    await saveSyncFields(job, kind, record.id, {
      listedBefore: listed.map(({ id }) => id),
      serverId: undefined,
    });
  if (record.local) {
    // A routine is created without its exercises: they follow separately.
    const contentMade = { ...contentIn(kind, record), exercises: [] };
    const pulled = ours ? (record.pulled ?? contentIn(kind, ours)) : contentMade;
    await saveSyncFields(job, kind, record.id, { pulled, pulledAt: undefined });
  }
  const serverId = ours?.id ?? idIn(await create());
  if (!serverId) throw new Error(`The server gave no id for "${name}"`);
  await saveSyncFields(job, kind, record.id, { serverId });
  // It was deleted here during the request.
  if (!(await job.get(kind, record.id))) rememberProgramDeletion(kind, serverId);
  return serverId;
}

const textOr = (value: unknown, otherwise: string): string =>
  (typeof value === "string" ? value : localizedName(value)) || otherwise;

function createProgram(job: OwnedJob, program: DeviceProgram): Promise<string> {
  const title = textOr(program.title, "Program");
  const { description = null, coverImage = null, visibility } = program;
  return createOnce(job, "program", program, {
    name: title,
    list: () => listMadePrograms(job.options),
    create: () =>
      programs.create({ title, description, coverImage, visibility: visibility ?? "private" }, job.options),
  });
}

function createRoutine(
  job: OwnedJob,
  routine: DeviceRoutine,
  programId: string | null,
  name: string,
): Promise<string> {
  const { description = null, coverImage = null, isTemplate, assignedToId } = routine;
  const fields = { name, description, coverImage, ...weekLayoutOf(routine) };
  // Ownership of a standalone workout; a day inherits it from its program.
  const own = { ...((isTemplate ?? null) !== null && { isTemplate }), ...(assignedToId && { assignedToId }) };
  let programThere: Program | null = null;
  return createOnce(job, "routine", routine, {
    name,
    list: async () => {
      // If its program was deleted on the server, it becomes a standalone workout.
      programThere = programId ? await recordOrNull(programs.get(programId, job.options)) : null;
      return programThere
        ? ((programThere.routines ?? []) as DeviceRoutine[])
        : listMadeRoutines(job.options);
    },
    create: () =>
      programId && programThere
        ? programs.addRoutine(programId, fields, job.options)
        : routines.create({ ...fields, ...own }, job.options),
  });
}

/** Pushes a program's edits, creating it first if it is local; returns its server id. Its days follow separately. */
export async function uploadProgram(job: OwnedJob, program: DeviceProgram): Promise<string> {
  const serverId = program.local ? await createProgram(job, program) : program.id;
  await sendEdits(job, "program", program.id, serverId);
  return serverId;
}

/** The same for a routine. It makes no conflict copy: of each field, the later edit wins. */
export async function uploadRoutine(
  job: OwnedJob,
  routine: DeviceRoutine,
  programId: string | null,
): Promise<string> {
  const name = textOr(routine.name, "Routine");
  const serverId = routine.local ? await createRoutine(job, routine, programId, name) : routine.id;
  await sendEdits(job, "routine", routine.id, serverId);
  return serverId;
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

async function pushRoutine(
  job: OwnedJob,
  routine: DeviceRoutine,
  programId: string | null,
  suffix: string,
): Promise<SentRoutine | null> {
  if (!hasLocalChanges(routine)) return null;
  const server = await recordOrNull(routines.get(routine.id, job.options));
  if (!server) {
    // It was deleted on the server, so the next refresh removes it here, too.
    await markSynced(job, "routine", routine);
    return null;
  }
  const content = contentOf(routine);
  const { exercises, ...details } = content;

  if (!routine.conflictCopyId && matchesSnapshot("routine", routine)) {
    await detachFromFormerProgram(job, routine);
    await markSynced(job, "routine", routine, { answer: server });
    return { id: routine.id };
  }

  // Until the next refresh the device shows its own version, so later edits go to the conflict copy.
  if (routine.conflictCopyId || changedElsewhere(server, routine)) {
    // Conflict: the server's version stays as it is, and this one is created beside it, as a copy.
    const asNew = { ...routine, serverId: routine.conflictCopyId };
    const name = `${localizedName(routine.name) || "Routine"} (${suffix})`;
    const id = await createRoutine(job, asNew, programId, name);
    await saveSyncFields(job, "routine", routine.id, { conflictCopyId: id, serverId: undefined });
    // An earlier push may have created the copy from an older version. What was edited in the copy itself stays.
    const edited = changedFields(details, routine.copied);
    if (Object.keys(edited).length > 0)
      await routines.update(id, { ...edited, ...("name" in edited && { name }) }, job.options);
    await saveSyncFields(job, "routine", routine.id, { copied: details });
    await routines.replaceExercises(id, { exercises }, job.options);
    await markSynced(job, "routine", routine, { answer: server });
    await saveSyncFields(job, "routine", routine.id, { listedBefore: undefined });
    return { id, isConflict: true };
  }

  await saveSyncFields(job, "routine", routine.id, { knownVersion: server.updatedAt, sent: content });
  await detachFromFormerProgram(job, routine);
  await routines.update(routine.id, details, job.options);
  const answer = await routines.replaceExercises(routine.id, { exercises }, job.options);
  await adoptRowIds(job, routine, unwrap(answer));
  await markSynced(job, "routine", routine, { content, answer });
  return { id: routine.id };
}
