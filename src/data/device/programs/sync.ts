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
  arrivedAs,
  asCopied,
  changedElsewhere,
  contentIn,
  contentOf,
  editsOf,
  isAsPulled,
  isTouched,
  type Kind,
  note,
  type Synced,
} from "./edits";
import { hasUnsyncedProgramChanges, type ProgramDeletion, rememberProgramDeletion } from "./mirror";
import {
  forgetDueOrders,
  isOrderDue,
  noteDueOrder,
  noteDueOrders,
  programsWithDaysToCome,
  sendOrder,
} from "./order";
import { takeRowIds, takeServerIds } from "./server-ids";
import {
  type Content,
  type DeviceProgram,
  type DeviceRoutine,
  existing,
  inOrder,
  latestOf,
  listMadePrograms,
  listMadeRoutines,
  listPrograms,
  listRoutines,
  oldestFirst,
  unlessMissing,
  weekOf,
} from "./server-programs";

// Keeps the programs on the server and their copy on the device in step. Every step can break off: what was done
// before is noted on the record, so that the next try neither repeats it nor takes its own edit for another's.

/** Sends what was edited here since the two last agreed; false where the server no longer has the record. */
async function sendEdits(job: OwnedJob, kind: Kind, id: string, serverId = id): Promise<boolean> {
  const record = await job.get<Synced>(kind, id);
  // What has arrived in an earlier try isn't sent again: somebody may have gone on with it.
  if (!record || (record.pulledAt && !isTouched(record))) return true;
  const all = kind === "program" ? programs : routines;
  const reading = all.get(serverId, job.options) as Promise<Reply<Synced>>;
  const theirs = await existing(reading);
  if (!theirs) {
    if (record.local) {
      // It was just made there, and has to arrive.
      await reading;
      throw new Error(`The server gave no ${kind} "${serverId}"`);
    }
    await agreed(job, kind, record);
    return false;
  }
  const content = contentIn(kind, record);
  const there = contentIn(kind, theirs);
  const sent = editsOf(kind, record, theirs);
  // It goes in two parts. Should this break off between them, what the server has then is no one else's.
  const replaced = Object.fromEntries(Object.keys(sent).map((field) => [field, there[field]]));
  await note(job, kind, id, {
    pulled: { ...content, ...replaced },
    sent,
    knownVersion: theirs.updatedAt ?? null,
  });
  const { exercises, ...details } = sent;
  const arrival = (work: Promise<unknown>) => (record.local ? work : unlessMissing(work));
  let answer: unknown = theirs;
  if (Object.keys(details).length > 0) answer = await arrival(all.update(serverId, details, job.options));
  if (Array.isArray(exercises))
    answer = await arrival(routines.replaceExercises(serverId, { exercises }, job.options));
  // Those that an earlier try has sent without an answer are there already.
  const rowsFrom = (Array.isArray(exercises) ? answer : theirs) as Reply<Routine>;
  if (kind === "routine") await takeRowIds(job, record as DeviceRoutine, unwrap(rowsFrom));
  await agreed(job, kind, record, { content, answer: answer as Reply<{ updatedAt?: string }> });
  return true;
}

/** Whatever was edited is later. */
export const NEVER = new Date(0).toISOString();

/** The edit has arrived. One made during the push stays unsent, and finds our own version on the server. */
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

/** Loads the copy anew. Records with edits that the server doesn't know stay as they are. */
export async function refreshProgramMirror(): Promise<void> {
  const job = ownedJob();
  const pulledAt = isoNow();
  const seen: Record<Kind, Set<string>> = { program: new Set(), routine: new Set() };
  // A day that has only changed its place holds the same, too.
  const isEdited = (kind: Kind, held: Synced) =>
    isTouched(held) && (hasUnsyncedProgramChanges() || !isAsPulled(kind, held));

  // What was made here stays under its own id until all of it has arrived.
  const made = [...(await job.list<Synced>("program")), ...(await job.list<Synced>("routine"))]
    .filter(({ local }) => local)
    .map(({ serverId }) => serverId);

  const store = (kind: Kind, record: Synced) =>
    serially(`${kind} ${record.id}`, async () => {
      if (made.includes(record.id)) return;
      seen[kind].add(record.id);
      const held = await job.get<Synced>(kind, record.id);
      if (!held || !isEdited(kind, held)) await job.put(kind, record.id, asCopied(kind, record, pulledAt));
    });
  const storeRoutine = async (id: string, programId?: string) => {
    const routine = await existing(routines.get(id, job.options));
    if (!routine) return;
    const { program: _, supplements: __, nutrition: ___, ...kept } = routine;
    const belongsTo = programId ?? routine.programId ?? null;
    await store("routine", { ...kept, programId: belongsTo, pulledProgramId: belongsTo });
  };

  // What strangers publish isn't read, let alone kept.
  const listed = (await listPrograms(job.options)).filter((program) => isOwnProgram(program, job.owner));
  const ownRoutines = (await listRoutines(job.options)).filter(({ createdById, assignedToId }) =>
    [createdById, assignedToId].includes(job.owner),
  );
  const given = ownRoutines.flatMap(({ programId }) => programId ?? []);
  for (const id of new Set([...listed.map((program) => program.id), ...given])) {
    const program = await existing(programs.get(id, job.options));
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

/** Sends what was edited and deleted without a connection. */
export async function pushOfflineProgramChanges({
  deletions = [],
  offlineCopySuffix = "offline copy",
}: PushOptions = {}): Promise<PushOutcome> {
  const job = ownedJob();
  const outcome: PushOutcome = { synced: 0, conflicts: 0 };
  const refusals: unknown[] = [];
  /** What the server refuses stays unsent, and holds up nothing else. */
  const orRefused = <Answer>(sending: Promise<Answer>): Promise<Answer | null> =>
    sending.catch((error) => {
      if (!isRefusal(error) && !isServerError(error)) throw error;
      refusals.push(error);
      return null;
    });
  for (const { kind, id } of deletions) {
    const all = kind === "program" ? programs : routines;
    await orRefused(unlessMissing<unknown>(all.remove(id, job.options)));
    outcome.synced += 1;
  }

  const allPrograms = oldestFirst(await job.list<DeviceProgram>("program"));
  const allRoutines = inOrder(await job.list<DeviceRoutine>("routine"));
  const serverIds = new Map<string, string>();

  for (const program of allPrograms) {
    if (program.local) {
      const id = arrivedAs("program", program) ?? (await orRefused(uploadProgram(job, program)));
      if (!id) continue;
      serverIds.set(program.id, id);
      outcome.synced += 1;
    } else if (isTouched(program) && (await orRefused(sendEdits(job, "program", program.id))))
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
    // The copy has its place beside the original.
    if (sent.isConflict && routine.programId) await noteDueOrder(job, routine.programId);
    outcome[sent.isConflict ? "conflicts" : "synced"] += 1;
  }

  await sendOrder(job, isOrderDue);
  // A day that was made during the push has its place among them, too.
  await forgetDueOrders(job, await programsWithDaysToCome(job));
  // A backup may still have them under the old ones.
  for (const [id, serverId] of serverIds) await rememberSyncedServerId(id, serverId);
  // Until now they had to stay as they were: only here stands which places they have.
  await takeServerIds(job, serverIds, newDays);
  if (refusals.length > 0) throw refusals[0];
  return outcome;
}

/** Creates a record on the server once: an answer that got lost is found by its name among the ids that are new. */
async function createdOnce(
  job: OwnedJob,
  kind: Kind,
  record: Synced,
  { name, list, create }: { name: string; list: () => Promise<Synced[]>; create: () => Promise<unknown> },
): Promise<string> {
  const read = (id: string): Promise<Reply<{ id?: string }>> =>
    kind === "program" ? programs.get(id, job.options) : routines.get(id, job.options);
  if (record.serverId && (await existing(read(record.serverId)))) return record.serverId;
  const listed = await list();
  // One that was deleted there since is made anew, and no namesake passes for it.
  const listedBefore = record.serverId ? undefined : record.listedBefore;
  const nameOf = (one: object) => (one as { title?: unknown }).title ?? (one as { name?: unknown }).name;
  // It may have been renamed here since.
  const madeAs = record.local && record.pulled ? text(nameOf(record.pulled), name) : name;
  const ours = listedBefore && listed.find((one) => !listedBefore.includes(one.id) && nameOf(one) === madeAs);
  if (!listedBefore)
    await note(job, kind, record.id, { listedBefore: listed.map(({ id }) => id), serverId: undefined });
  if (record.local) {
    // A day is made without its exercises.
    const made = { ...contentIn(kind, record), exercises: [] };
    const pulled = ours ? (record.pulled ?? contentIn(kind, ours)) : made;
    await note(job, kind, record.id, { pulled, pulledAt: undefined });
  }
  const serverId = ours?.id ?? idIn(await create());
  if (!serverId) throw new Error(`The server gave no id for "${name}"`);
  await note(job, kind, record.id, { serverId });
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
  const fields = { name, description, coverImage, ...weekOf(routine) };
  // Whose workout it is. Those of a program belong to whoever has the program.
  const own = { ...((isTemplate ?? null) !== null && { isTemplate }), ...(assignedToId && { assignedToId }) };
  let home: Program | null = null;
  return createdOnce(job, "routine", routine, {
    name,
    list: async () => {
      // If its program is gone meanwhile, it becomes a workout of its own.
      home = programId ? await existing(programs.get(programId, job.options)) : null;
      return home ? ((home.routines ?? []) as DeviceRoutine[]) : listMadeRoutines(job.options);
    },
    create: () =>
      programId && home
        ? programs.addRoutine(programId, fields, job.options)
        : routines.create({ ...fields, ...own }, job.options),
  });
}

/** Sends what was edited in a program, which is made there first if it was made here; answers its id there. */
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
  const id = arrivedAs("routine", routine) ?? (await uploadRoutine(job, routine, programId));
  // Workouts may name it by its old id. They take it for deleted once it is neither here nor known by another.
  await rememberSyncedServerId(routine.id, id);
  return { id };
}

/** A day that was taken out of its program here leaves it there, too. */
async function leaveFormerProgram(
  job: OwnedJob,
  { id, programId, pulledProgramId }: DeviceRoutine,
): Promise<void> {
  if (pulledProgramId && pulledProgramId !== programId)
    await unlessMissing(programs.detachRoutine(pulledProgramId, id, job.options));
}

async function pushRoutine(
  job: OwnedJob,
  routine: DeviceRoutine,
  programId: string | null,
  suffix: string,
): Promise<SentRoutine | null> {
  if (!isTouched(routine)) return null;
  const server = await existing(routines.get(routine.id, job.options));
  if (!server) {
    await agreed(job, "routine", routine);
    return null;
  }
  const content = contentOf(routine);
  const { exercises, ...details } = content;

  if (!routine.conflictCopyId && isAsPulled("routine", routine)) {
    await leaveFormerProgram(job, routine);
    await agreed(job, "routine", routine, { answer: server });
    return { id: routine.id };
  }

  // Until the next refresh the device shows its own version, so later edits of it belong to the copy, too.
  if (routine.conflictCopyId || changedElsewhere(server, routine)) {
    // Both versions stay: the server's as it is, this one as a copy beside it.
    const asNew = { ...routine, serverId: routine.conflictCopyId };
    const name = `${localizedName(routine.name) || "Routine"} (${suffix})`;
    const id = await createdRoutine(job, asNew, programId, name);
    await note(job, "routine", routine.id, { conflictCopyId: id, serverId: undefined });
    await routines.replaceExercises(id, { exercises }, job.options);
    await agreed(job, "routine", routine, { answer: server });
    await note(job, "routine", routine.id, { listedBefore: undefined });
    return { id, isConflict: true };
  }

  await note(job, "routine", routine.id, { knownVersion: server.updatedAt, sent: content });
  await leaveFormerProgram(job, routine);
  await routines.update(routine.id, details, job.options);
  const answer = await routines.replaceExercises(routine.id, { exercises }, job.options);
  await takeRowIds(job, routine, unwrap(answer));
  await agreed(job, "routine", routine, { content, answer });
  return { id: routine.id };
}
