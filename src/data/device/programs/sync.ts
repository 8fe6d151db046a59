import { isEnteredAlike } from "@/domain/entered";
import { idIn, localizedName, type Reply, unwrap } from "@/domain/replies";
import { recordsIn } from "@/domain/training/lists";
import type { Program, Routine, RoutineExercise } from "@/domain/training/records";
import { isOwnProgram } from "@/domain/training/training-poster";
import { isoNow } from "@/platform/clock";
import { serially } from "@/platform/serially";
import { programs } from "../../server/endpoints/programs";
import { routines } from "../../server/endpoints/routines";
import { changedAt } from "../edit-times";
import { rememberSyncedServerId } from "../outbox";
import { type OwnedJob, ownedJob } from "../owned-job";
import { keepTrainingChoice } from "../training-choices";
import { noteNewId } from "./first-ids";
import { hasUnsyncedProgramChanges, type ProgramDeletion, rememberProgramDeletion } from "./mirror";
import { programsWithDaysToCome, sendOrder } from "./order";
import {
  type Content,
  type DeviceProgram,
  type DeviceRoutine,
  exercisesForServer,
  existing,
  inOrder,
  latestOf,
  listMadePrograms,
  listMadeRoutines,
  listPrograms,
  listRoutines,
  type NotContent,
  oldestFirst,
  unlessMissing,
  type WeekField,
  weekOf,
} from "./server-programs";

// Keeps the programs on the server and their copy on the device in step. Every step can break off: what was done
// before is noted on the record, so that the next try neither repeats it nor takes its own edit for another's.

export type Kind = "program" | "routine";
export type Synced = DeviceProgram | DeviceRoutine;

export const hasDeviceEdits = ({ updatedAt, pulledAt }: Synced): boolean =>
  Boolean(updatedAt && pulledAt && updatedAt > pulledAt);

/** The server may write an exercise in its own way. */
const isSame = (field: string, a: unknown, b: unknown): boolean =>
  JSON.stringify(a ?? null) === JSON.stringify(b ?? null) ||
  (field === "exercises" && isEnteredAlike("routine", { exercises: a }, { exercises: b }));

/** Said once, when the routine is made. */
type Whose = "isTemplate" | "assignedToId";

/** All of a routine that a push writes over. */
const contentOf = (routine: DeviceRoutine) =>
  ({
    name: routine.name,
    description: routine.description,
    coverImage: routine.coverImage,
    ...weekOf(routine),
    exercises: exercisesForServer(routine.exercises),
  }) satisfies Record<Exclude<keyof Routine, NotContent | WeekField | Whose>, unknown>;

/**
 * Somebody else has changed what a push would write over. Another version alone doesn't tell: there is one, too, when a
 * program is deleted here, or its days change their places. This clock says nothing about the server's.
 */
function changedElsewhere(server: DeviceRoutine, { knownVersion, pulled, sent }: DeviceRoutine): boolean {
  if (!server.updatedAt || server.updatedAt === knownVersion) return false;
  const isKnown = ([field, value]: [string, unknown]) =>
    [pulled, sent].some((known) => known && isSame(field, known[field], value));
  return !Object.entries(contentOf(server)).every(isKnown);
}

/** Whose it is, and what the server says of it. With whom it is shared is sent only with a connection. */
type NotDetails =
  | "id"
  | "visibility"
  | "status"
  | "createdById"
  | "createdBy"
  | "canEdit"
  | "routines"
  | "_count"
  | "createdAt"
  | "updatedAt"
  | "local";

/** All of a program that a push writes over. */
const detailsOf = ({ title, description, coverImage }: DeviceProgram) =>
  ({ title, description, coverImage }) satisfies Record<Exclude<keyof Program, NotDetails>, unknown>;

/** All that a push writes over. */
export const contentIn = (kind: Kind, record: Synced): Content =>
  kind === "program" ? detailsOf(record as DeviceProgram) : contentOf(record as DeviceRoutine);

/**
 * Marks a copy as what the server has, whose content tells later what was edited here, and what there. On a slow phone
 * its last change may seem to lie ahead: it is no edit made here.
 */
export const asCopied = <Item extends Synced>(kind: Kind, record: Item, at = isoNow()): Item => ({
  ...record,
  pulledAt: latestOf(at, record.updatedAt),
  knownVersion: record.updatedAt ?? null,
  pulled: contentIn(kind, record),
});

/**
 * What of a record goes to the server: each field that was edited here, unless somebody else has edited the same one
 * there, and later.
 */
function editsOf(kind: Kind, ours: Synced, theirs: Synced): Content {
  const there = contentIn(kind, theirs);
  // Older versions noted nothing of a day that they had made there, and may not have sent its exercises yet.
  const isUnfilled = ours.listedBefore && Array.isArray(there.exercises) && there.exercises.length === 0;
  const { pulled = isUnfilled ? there : undefined, sent = {}, knownVersion } = ours;
  const lastEdit = changedAt({ updatedAt: ours.updatedAt ?? ours.createdAt });
  const isLater = theirs.updatedAt !== knownVersion && changedAt(theirs) > lastEdit;
  const isToSend = ([field, value]: [string, unknown]) => {
    if (isSame(field, value, there[field])) return false;
    if (field in sent && isSame(field, sent[field], there[field])) return true;
    if (pulled && isSame(field, value, pulled[field])) return false;
    return !isLater || (pulled !== undefined && isSame(field, pulled[field], there[field]));
  };
  return Object.fromEntries(Object.entries(contentIn(kind, ours)).filter(isToSend));
}

/** Sends what was edited here since the two last agreed; false where the server no longer has the record. */
async function sendEdits(job: OwnedJob, kind: Kind, id: string, serverId = id): Promise<boolean> {
  const record = await job.get<Synced>(kind, id);
  // What has arrived in an earlier try isn't sent again: somebody may have gone on with it.
  if (!record || (record.pulledAt && !hasDeviceEdits(record))) return true;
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

/**
 * Nothing was edited in a copy that still holds what the server had, whatever its times say: older versions took the
 * clock of a slow phone for the server's.
 */
const isAsPulled = (kind: Kind, record: Synced): boolean => {
  const { pulled } = record;
  return (
    pulled !== undefined &&
    Object.entries(contentIn(kind, record)).every(([field, value]) => isSame(field, value, pulled[field]))
  );
};

/** Changes the notes on a record, whatever was edited in it meanwhile. */
export const note = (job: OwnedJob, kind: Kind, id: string, notes: object): Promise<void> =>
  serially(`${kind} ${id}`, async () => {
    const record = await job.get<object>(kind, id);
    if (record) await job.put(kind, id, { ...record, ...notes });
  });

const exerciseIn = ({ exerciseId, exercise }: RoutineExercise) => exerciseId || exercise?.id;

/** The ids that the server has given to the rows of a day and their sets, by those that they have here. */
function newIdsIn(here: DeviceRoutine, there: Routine | null): Map<string, string> {
  const ids = new Map<string, string>();
  const pair = ({ id }: { id?: string }, now: { id?: string } | undefined) => {
    if (id && now?.id) ids.set(id, now.id);
  };
  const left = recordsIn(there?.exercises);
  for (const [index, row] of recordsIn(here.exercises).filter(exerciseIn).entries()) {
    const place = Number(row.order ?? index);
    const at = left.findIndex((one) => exerciseIn(one) === exerciseIn(row) && Number(one.order) === place);
    // An exercise may stand there twice.
    const [now] = at < 0 ? [] : left.splice(at, 1);
    pair(row, now);
    for (const [turn, set] of recordsIn(row.setRows).entries())
      pair(
        set,
        recordsIn(now?.setRows).find(
          ({ setNumber }) => Number(setNumber) === Number(set.setNumber ?? turn + 1),
        ),
      );
  }
  return ids;
}

/**
 * The server gives all rows of a day new ids whenever they are sent. The copy takes them over, and whoever has one open
 * goes on with it.
 */
async function takeRowIds(job: OwnedJob, sent: DeviceRoutine, there: Routine | null): Promise<void> {
  const ids = newIdsIn(sent, there);
  const named = <Item extends { id?: string }>(one: Item): Item => ({
    ...one,
    id: ids.get(one.id ?? "") ?? one.id,
  });
  await serially(`routine ${sent.id}`, async () => {
    // It may have been edited meanwhile.
    const day = await job.get<DeviceRoutine>("routine", sent.id);
    const exercises = recordsIn(day?.exercises).map((row) => ({
      ...named(row),
      ...(row.setRows && { setRows: row.setRows.map(named) }),
    }));
    if (day) await job.put("routine", sent.id, { ...day, exercises });
    for (const [before, now] of ids) noteNewId(before, now);
  });
}

/** Whatever was edited is later. */
const NEVER = new Date(0).toISOString();

/** The edit has arrived. One made during the push stays unsent, and finds our own version on the server. */
async function agreed(
  job: OwnedJob,
  kind: Kind,
  record: Synced,
  { content = {}, answer }: { content?: Content; answer?: Reply<{ updatedAt?: string }> } = {},
): Promise<void> {
  const version = unwrap(answer)?.updatedAt ?? null;
  const current = await job.get<Synced>(kind, record.id);
  const isUnchanged = current?.updatedAt === record.updatedAt;
  const pulledAt = isUnchanged ? latestOf(isoNow(), version, record.updatedAt) : (current?.pulledAt ?? NEVER);
  await note(job, kind, record.id, {
    knownVersion: version,
    pulled: { ...record.pulled, ...content },
    sent: undefined,
    pulledAt,
  });
}

/** Loads the copy anew. Records with edits that the server doesn't know stay as they are. */
export async function refreshProgramMirror(): Promise<void> {
  const job = ownedJob();
  const pulledAt = isoNow();
  const seen: Record<Kind, Set<string>> = { program: new Set(), routine: new Set() };
  // A day that has only changed its place holds the same, too.
  const isEdited = (kind: Kind, held: Synced) =>
    hasDeviceEdits(held) && (hasUnsyncedProgramChanges() || !isAsPulled(kind, held));

  const store = (kind: Kind, record: Synced) =>
    serially(`${kind} ${record.id}`, async () => {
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

const isUnsent = (day: DeviceRoutine): boolean => hasDeviceEdits(day) || Boolean(day.local && !day.serverId);

/** Whether the days of a program were put into another order here: that is an edit of each, though it changes nothing else. */
const isReordered = (days: readonly DeviceRoutine[]): boolean =>
  days.some((day) => hasDeviceEdits(day) && isAsPulled("routine", day)) || days.every(isUnsent);

const isOrderDue = (program: DeviceProgram): boolean => program.isOrderDue === true;

/** The server has taken or refused the order of all days that are there. */
export async function forgetDueOrders(job: OwnedJob, toCome: ReadonlySet<string> = new Set()): Promise<void> {
  for (const { id } of (await job.list<DeviceProgram>("program")).filter(isOrderDue))
    if (!toCome.has(id)) await note(job, "program", id, { isOrderDue: undefined });
}

/** What was made here and has arrived in an earlier try only waits for an order. Somebody may have deleted it there since. */
const arrivedBefore = (kind: Kind, record: Synced): string | null => {
  const isSent = !hasDeviceEdits(record) || (!record.sent && isAsPulled(kind, record));
  return (record.pulledAt && isSent && record.serverId) || null;
};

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
  for (const { kind, id } of deletions) {
    await unlessMissing(
      kind === "program" ? programs.remove(id, job.options) : routines.remove(id, job.options),
    );
    outcome.synced += 1;
  }

  const allPrograms = oldestFirst(await job.list<DeviceProgram>("program"));
  const allRoutines = inOrder(await job.list<DeviceRoutine>("routine"));
  const serverIds = new Map<string, string>();

  for (const program of allPrograms) {
    if (program.local) {
      serverIds.set(program.id, arrivedBefore("program", program) ?? (await uploadProgram(job, program)));
      outcome.synced += 1;
    } else if (hasDeviceEdits(program) && (await sendEdits(job, "program", program.id))) outcome.synced += 1;
  }

  const serverProgramOf = ({ programId }: DeviceRoutine): string | null => {
    if (!programId) return null;
    return serverIds.get(programId) ?? (isLocalId(programId) ? null : programId);
  };
  // Once its days have arrived, nothing else tells that their order hasn't.
  const noteOrder = (id: string) => note(job, "program", id, { isOrderDue: true });
  for (const { id } of allPrograms) {
    const days = allRoutines.filter(({ programId }) => programId === id);
    if (days.length > 1 && isReordered(days)) await noteOrder(id);
  }
  const newDays = new Map<string, string>();
  for (const routine of allRoutines) {
    const programId = serverProgramOf(routine);
    if (routine.programId && !programId) continue;
    const sent = routine.local
      ? await pushNewRoutine(job, routine, programId)
      : await pushRoutine(job, routine, programId, offlineCopySuffix);
    if (!sent) continue;
    if (routine.local) newDays.set(routine.id, sent.id);
    // The copy has its place beside the original.
    if (sent.isConflict && routine.programId) await noteOrder(routine.programId);
    outcome[sent.isConflict ? "conflicts" : "synced"] += 1;
  }

  await sendOrder(job, isOrderDue);
  // A day that was made during the push has its place among them, too.
  await forgetDueOrders(job, await programsWithDaysToCome(job));
  // A backup may still have them under the old ones.
  for (const [id, serverId] of serverIds) await rememberSyncedServerId(id, serverId);
  // Until now they had to stay as they were: only here stands which places they have.
  await takeServerIds(job, serverIds, newDays);
  return outcome;
}

/** Ids on the server, by those that the same records have here. */
type ServerIds = ReadonlyMap<string, string>;

/**
 * What was made here is the copy of the server's record from now on, and whoever has it open goes on with that one. What was
 * edited in it during the push stays unsent.
 */
async function takeServerIds(job: OwnedJob, programIds: ServerIds, dayIds: ServerIds): Promise<void> {
  const asCopies = <Item extends Synced>(records: readonly Item[], ids: ServerIds) =>
    records.map((record): [string, Item] => {
      const id = ids.get(record.id);
      const copied = { id, local: undefined, serverId: undefined, listedBefore: undefined };
      return [id ?? record.id, { ...record, ...(id && copied) }];
    });
  const take = async () => {
    const programs = (await job.list<DeviceProgram>("program")).filter(({ id }) => programIds.has(id));
    const days = (await job.list<DeviceRoutine>("routine"))
      .filter(({ id, programId }) => dayIds.has(id) || programIds.has(programId ?? ""))
      .map((day) => {
        const programId = programIds.get(day.programId ?? "") ?? day.programId;
        return { ...day, programId, pulledProgramId: programId };
      });
    await job.putAll("program", asCopies(programs, programIds));
    await job.putAll("routine", asCopies(days, dayIds));
    job.check();
    const isHere = new Set([...programs, ...days].map(({ id }) => id));
    for (const [kind, ids] of [["program", programIds] as const, ["routine", dayIds] as const])
      for (const [id, serverId] of ids) {
        keepTrainingChoice(id, serverId);
        if (!isHere.has(id)) rememberProgramDeletion(kind, serverId);
      }
    await job.removeAll("routine", [...dayIds.keys()]);
    await job.removeAll("program", [...programIds.keys()]);
  };
  const keys = [
    ...[...programIds.keys()].map((id) => `program ${id}`),
    ...[...dayIds.keys()].map((id) => `routine ${id}`),
  ];
  await keys.reduceRight<() => Promise<void>>((next, key) => () => serially(key, next), take)();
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
  const id = arrivedBefore("routine", routine) ?? (await uploadRoutine(job, routine, programId));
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
  if (!hasDeviceEdits(routine)) return null;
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
