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

// Syncs the programs on the server with their copy on the device. Any step can be interrupted: progress is stored on
// the record, so that a retry is idempotent and doesn't take its own edit for a conflict.

/** Pushes the edits made since the last sync; false if the server no longer has the record. */
async function sendEdits(job: OwnedJob, kind: Kind, id: string, serverId = id): Promise<boolean> {
  const record = await job.get<Synced>(kind, id);
  // Don't resend what an earlier try has delivered: it may have been edited since.
  if (!record || (record.pulledAt && !hasLocalChanges(record))) return true;
  const all = kind === "program" ? programs : routines;
  const reading = all.get(serverId, job.options) as Promise<Reply<Synced>>;
  const theirs = await recordOrNull(reading);
  if (!theirs) {
    if (record.local) {
      // It was just created, so a 404 is an error.
      await reading;
      throw new Error(`The server gave no ${kind} "${serverId}"`);
    }
    await agreed(job, kind, record);
    return false;
  }
  const content = contentIn(kind, record);
  const there = contentIn(kind, theirs);
  const sent = editsOf(kind, record, theirs);
  // Two requests follow. If the second one fails, the half-updated record must not look like a conflict.
  const replaced = Object.fromEntries(Object.keys(sent).map((field) => [field, there[field]]));
  await saveSyncFields(job, kind, id, {
    pulled: { ...content, ...replaced },
    sent,
    knownVersion: theirs.updatedAt ?? null,
  });
  const { exercises, ...details } = sent;
  const arrival = (work: Promise<unknown>) => (record.local ? work : nullIfNotFound(work));
  let answer: unknown = theirs;
  if (Object.keys(details).length > 0) answer = await arrival(all.update(serverId, details, job.options));
  if (Array.isArray(exercises))
    answer = await arrival(routines.replaceExercises(serverId, { exercises }, job.options));
  // Exercises from an earlier unanswered try are on the server already.
  const rowsFrom = (Array.isArray(exercises) ? answer : theirs) as Reply<Routine>;
  if (kind === "routine") await adoptRowIds(job, record as DeviceRoutine, unwrap(rowsFrom));
  await agreed(job, kind, record, { content, answer: answer as Reply<{ updatedAt?: string }> });
  return true;
}

/** Older than any edit. */
export const NEVER = new Date(0).toISOString();

/** Marks an edit as synced. One made during the push stays unsent, and won't conflict with our own version. */
async function agreed(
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

/** Refreshes the copy. Records with unsynced edits stay as they are. */
export async function refreshProgramMirror(): Promise<void> {
  const job = ownedJob();
  const pulledAt = isoNow();
  const seen: Record<Kind, Set<string>> = { program: new Set(), routine: new Set() };
  // `matchesSnapshot` is also true for a day that was only reordered.
  const isEdited = (kind: Kind, held: Synced) =>
    hasLocalChanges(held) && (hasUnsyncedProgramChanges() || !matchesSnapshot(kind, held));

  // Records created here keep their local id until they are fully uploaded.
  const made = [...(await job.list<Synced>("program")), ...(await job.list<Synced>("routine"))]
    .filter(({ local }) => local)
    .map(({ serverId }) => serverId);

  const store = (kind: Kind, record: Synced) =>
    serially(`${kind} ${record.id}`, async () => {
      if (made.includes(record.id)) return;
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

  // Public programs of others are neither fetched nor stored.
  const listed = (await listPrograms(job.options)).filter((program) => isOwnProgram(program, job.owner));
  const ownRoutines = (await listRoutines(job.options)).filter(({ createdById, assignedToId }) =>
    [createdById, assignedToId].includes(job.owner),
  );
  const given = ownRoutines.flatMap(({ programId }) => programId ?? []);
  for (const id of new Set([...listed.map((program) => program.id), ...given])) {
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

/** Pushes offline edits and deletions. */
export async function pushOfflineProgramChanges({
  deletions = [],
  offlineCopySuffix = "offline copy",
}: PushOptions = {}): Promise<PushOutcome> {
  const job = ownedJob();
  const outcome: PushOutcome = { synced: 0, conflicts: 0 };
  const refusals: unknown[] = [];
  /** A refused record stays unsent and doesn't block the others. */
  const orRefused = <Answer>(sending: Promise<Answer>): Promise<Answer | null> =>
    sending.catch((error) => {
      if (!isRefusal(error) && !isServerError(error)) throw error;
      refusals.push(error);
      return null;
    });
  for (const { kind, id } of deletions) {
    const all = kind === "program" ? programs : routines;
    await orRefused(nullIfNotFound<unknown>(all.remove(id, job.options)));
    outcome.synced += 1;
  }

  const allPrograms = oldestFirst(await job.list<DeviceProgram>("program"));
  const allRoutines = sortRoutines(await job.list<DeviceRoutine>("routine"));
  const serverIds = new Map<string, string>();

  for (const program of allPrograms) {
    if (program.local) {
      const id = uploadedIdOf("program", program) ?? (await orRefused(uploadProgram(job, program)));
      if (!id) continue;
      serverIds.set(program.id, id);
      outcome.synced += 1;
    } else if (hasLocalChanges(program) && (await orRefused(sendEdits(job, "program", program.id))))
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
    const sent = await orRefused(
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
  // Keeps the flag where days were created during the push.
  await forgetDueOrders(job, await programsWithUnsentDays(job));
  // A backup may still contain the local ids.
  for (const [id, serverId] of serverIds) await rememberSyncedServerId(id, serverId);
  // Not earlier: until the order is sent, only the local records have it.
  await adoptServerIds(job, serverIds, newDays);
  if (refusals.length > 0) throw refusals[0];
  return outcome;
}

/** Idempotent create: after a lost response the record is found by name among the new ids. */
async function createdOnce(
  job: OwnedJob,
  kind: Kind,
  record: Synced,
  { name, list, create }: { name: string; list: () => Promise<Synced[]>; create: () => Promise<unknown> },
): Promise<string> {
  const read = (id: string): Promise<Reply<{ id?: string }>> =>
    kind === "program" ? programs.get(id, job.options) : routines.get(id, job.options);
  if (record.serverId && (await recordOrNull(read(record.serverId)))) return record.serverId;
  const listed = await list();
  // If it was deleted there since, create it again instead of matching a namesake.
  const listedBefore = record.serverId ? undefined : record.listedBefore;
  const nameOf = (one: object) => (one as { title?: unknown }).title ?? (one as { name?: unknown }).name;
  // It may have been renamed here since.
  const madeAs = record.local && record.pulled ? text(nameOf(record.pulled), name) : name;
  const ours = listedBefore && listed.find((one) => !listedBefore.includes(one.id) && nameOf(one) === madeAs);
  if (!listedBefore)
    await saveSyncFields(job, kind, record.id, {
      listedBefore: listed.map(({ id }) => id),
      serverId: undefined,
    });
  if (record.local) {
    // A day is made without its exercises.
    const made = { ...contentIn(kind, record), exercises: [] };
    const pulled = ours ? (record.pulled ?? contentIn(kind, ours)) : made;
    await saveSyncFields(job, kind, record.id, { pulled, pulledAt: undefined });
  }
  const serverId = ours?.id ?? idIn(await create());
  if (!serverId) throw new Error(`The server gave no id for "${name}"`);
  await saveSyncFields(job, kind, record.id, { serverId });
  // It was deleted here meanwhile.
  if (!(await job.get(kind, record.id))) rememberProgramDeletion(kind, serverId);
  return serverId;
}

const text = (value: unknown, otherwise: string): string =>
  (typeof value === "string" ? value : localizedName(value)) || otherwise;

function createdProgram(job: OwnedJob, program: DeviceProgram): Promise<string> {
  const title = text(program.title, "Program");
  const { description = null, coverImage = null, visibility } = program;
  return createdOnce(job, "program", program, {
    name: title,
    list: () => listMadePrograms(job.options),
    create: () =>
      programs.create({ title, description, coverImage, visibility: visibility ?? "private" }, job.options),
  });
}

function createdRoutine(
  job: OwnedJob,
  routine: DeviceRoutine,
  programId: string | null,
  name: string,
): Promise<string> {
  const { description = null, coverImage = null, isTemplate, assignedToId } = routine;
  const fields = { name, description, coverImage, ...weekLayoutOf(routine) };
  // Ownership of a standalone workout; a day inherits it from its program.
  const own = { ...((isTemplate ?? null) !== null && { isTemplate }), ...(assignedToId && { assignedToId }) };
  let home: Program | null = null;
  return createdOnce(job, "routine", routine, {
    name,
    list: async () => {
      // If its program is gone meanwhile, it becomes a workout of its own.
      home = programId ? await recordOrNull(programs.get(programId, job.options)) : null;
      return home ? ((home.routines ?? []) as DeviceRoutine[]) : listMadeRoutines(job.options);
    },
    create: () =>
      programId && home
        ? programs.addRoutine(programId, fields, job.options)
        : routines.create({ ...fields, ...own }, job.options),
  });
}

/** Pushes a program's edits, creating it first if it is local; returns its server id. */
export async function uploadProgram(job: OwnedJob, program: DeviceProgram): Promise<string> {
  const serverId = program.local ? await createdProgram(job, program) : program.id;
  await sendEdits(job, "program", program.id, serverId);
  return serverId;
}

export async function uploadRoutine(
  job: OwnedJob,
  routine: DeviceRoutine,
  programId: string | null,
): Promise<string> {
  const name = text(routine.name, "Routine");
  const serverId = routine.local ? await createdRoutine(job, routine, programId, name) : routine.id;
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
async function leaveFormerProgram(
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
    await agreed(job, "routine", routine);
    return null;
  }
  const content = contentOf(routine);
  const { exercises, ...details } = content;

  if (!routine.conflictCopyId && matchesSnapshot("routine", routine)) {
    await leaveFormerProgram(job, routine);
    await agreed(job, "routine", routine, { answer: server });
    return { id: routine.id };
  }

  // Until the next refresh the device shows its own version, so later edits go to the conflict copy, too.
  if (routine.conflictCopyId || changedElsewhere(server, routine)) {
    // Both versions stay: the server's as it is, this one as a copy beside it.
    const asNew = { ...routine, serverId: routine.conflictCopyId };
    const name = `${localizedName(routine.name) || "Routine"} (${suffix})`;
    const id = await createdRoutine(job, asNew, programId, name);
    await saveSyncFields(job, "routine", routine.id, { conflictCopyId: id, serverId: undefined });
    await routines.replaceExercises(id, { exercises }, job.options);
    await agreed(job, "routine", routine, { answer: server });
    await saveSyncFields(job, "routine", routine.id, { listedBefore: undefined });
    return { id, isConflict: true };
  }

  await saveSyncFields(job, "routine", routine.id, { knownVersion: server.updatedAt, sent: content });
  await leaveFormerProgram(job, routine);
  await routines.update(routine.id, details, job.options);
  const answer = await routines.replaceExercises(routine.id, { exercises }, job.options);
  await adoptRowIds(job, routine, unwrap(answer));
  await agreed(job, "routine", routine, { content, answer });
  return { id: routine.id };
}
