import { idIn, localizedName, type Reply } from "@/domain/replies";
import type { Program } from "@/domain/training/records";
import { programs } from "../../server/endpoints/programs";
import { routines } from "../../server/endpoints/routines";
import type { OwnedJob } from "../owned-job";
import { contentIn, type Kind, type ProgramOrRoutine, saveSyncFields } from "./edits";
import { rememberProgramDeletion } from "./mirror";
import {
  type DeviceProgram,
  type DeviceRoutine,
  listMadePrograms,
  listMadeRoutines,
  recordOrNull,
  weekLayoutOf,
} from "./server-programs";

interface NewRecord {
  name: string;
  /** The server's records among which the new one will be. */
  list: () => Promise<ProgramOrRoutine[]>;
  create: () => Promise<unknown>;
}

/**
 * Idempotent create, even across restarts of the app: after a lost response, the record is found by its name among the
 * ids that the server didn't list before. Returns its server id.
 */
async function findOrCreate(
  job: OwnedJob,
  kind: Kind,
  record: ProgramOrRoutine,
  { name, list, create }: NewRecord,
): Promise<string> {
  const read = (id: string): Promise<Reply<{ id?: string }>> =>
    kind === "program" ? programs.get(id, job.options) : routines.get(id, job.options);
  if (record.serverId && (await recordOrNull(read(record.serverId)))) return record.serverId;
  const serverRecords = await list();
  // Reloaded, since creating a namesake earlier in this push has added an id. A record that was deleted here meanwhile
  // still has to be found on the server, to be deleted there.
  const current = (await job.get<ProgramOrRoutine>(kind, record.id)) ?? record;
  // If the record was created before and deleted on the server since, it is created again, not matched with a namesake.
  const listedBefore = record.serverId ? undefined : current.listedBefore;
  const nameOf = (content: object) =>
    (content as { title?: unknown }).title ?? (content as { name?: unknown }).name;
  // It may have been renamed here since.
  const sentName = record.local && record.pulled ? textOr(nameOf(record.pulled), name) : name;
  const created =
    listedBefore &&
    serverRecords.find(
      (serverRecord) => !listedBefore.includes(serverRecord.id) && nameOf(serverRecord) === sentName,
    );
  if (!listedBefore)
    await saveSyncFields(job, kind, record.id, {
      listedBefore: serverRecords.map(({ id }) => id),
      serverId: undefined,
    });
  if (record.local) {
    // A routine is created without its exercises: they follow separately.
    const sentContent = { ...contentIn(kind, record), exercises: [] };
    const pulled = created ? (record.pulled ?? contentIn(kind, created)) : sentContent;
    await saveSyncFields(job, kind, record.id, { pulled, pulledAt: undefined });
  }
  const serverId = created?.id ?? idIn(await create());
  if (!serverId) throw new Error(`The server gave no id for a new ${kind}`);
  await saveSyncFields(job, kind, record.id, { serverId });
  // Another pending record of this name isn't matched with this one.
  for (const other of await job.list<ProgramOrRoutine>(kind))
    if (other.listedBefore && !other.serverId)
      await saveSyncFields(job, kind, other.id, { listedBefore: [...other.listedBefore, serverId] });
  // It was deleted here during the request.
  if (!(await job.get(kind, record.id))) rememberProgramDeletion(kind, serverId);
  return serverId;
}

const textOr = (value: unknown, otherwise: string): string =>
  (typeof value === "string" ? value : localizedName(value)) || otherwise;

/** Creates a program on the server, without its days, unless an earlier try has; returns its server id. */
export function findOrCreateProgram(job: OwnedJob, program: DeviceProgram): Promise<string> {
  const title = textOr(program.title, "Program");
  const { description = null, coverImage = null, visibility } = program;
  return findOrCreate(job, "program", program, {
    name: title,
    list: () => listMadePrograms(job.options),
    create: () =>
      programs.create({ title, description, coverImage, visibility: visibility ?? "private" }, job.options),
  });
}

/** The same for a routine, without its exercises. */
export function findOrCreateRoutine(
  job: OwnedJob,
  routine: DeviceRoutine,
  programId: string | null,
  name = textOr(routine.name, "Routine"),
): Promise<string> {
  const { description = null, coverImage = null, isTemplate, assignedToId } = routine;
  const fields = { name, description, coverImage, ...weekLayoutOf(routine) };
  // Ownership of a standalone workout; a day inherits it from its program.
  const own = { ...((isTemplate ?? null) !== null && { isTemplate }), ...(assignedToId && { assignedToId }) };
  let serverProgram: Program | null = null;
  return findOrCreate(job, "routine", routine, {
    name,
    list: async () => {
      // If its program was deleted on the server, it becomes a standalone workout.
      serverProgram = programId ? await recordOrNull(programs.get(programId, job.options)) : null;
      return serverProgram
        ? ((serverProgram.routines ?? []) as DeviceRoutine[])
        : listMadeRoutines(job.options);
    },
    create: () =>
      programId && serverProgram
        ? programs.addRoutine(programId, fields, job.options)
        : routines.create({ ...fields, ...own }, job.options),
  });
}
