import { parseTimestamp } from "@/domain/dates";
import { asArray } from "@/domain/replies";
import type { WorkoutLog } from "@/domain/training/records";
import { isObject } from "@/domain/values";
import { isoNow } from "@/platform/clock";
import { changedAt, editTime } from "../edit-times";
import { withoutSyncFields } from "../foreign-backup";
import { syncedServerIds } from "../outbox";
import type { OwnedJob } from "../owned-job";
import type { Collection, DeviceRecord } from "../records";
import { isTouched } from "./edits";
import { forgetProgramDeletions, type ProgramDeletion, rememberProgramDeletion } from "./mirror";
import type { DeviceProgram, DeviceRoutine } from "./server-programs";
import { forgetIdChanges } from "./stable-ids";

// Restores programs and their days from a backup. The server may have given them other ids since, and may hold later
// versions.

/** Replaces local ids by server ids where the records were uploaded since. */
export async function withServerIds(
  job: OwnedJob,
  collections: Partial<Record<Collection, DeviceRecord[]>>,
): Promise<typeof collections> {
  const serverIds = await syncedServerIds();
  const storedIds = new Set<unknown>();
  for (const kind of ["program", "routine"] as const)
    for (const [id] of await job.entries(kind)) storedIds.add(id);
  const idNow = <Id>(id: Id) => (storedIds.has(id) ? id : (serverIds.get(String(id)) ?? id));

  const plan = (record: DeviceRecord) => {
    const id = idNow(record.id);
    const asNow = id === record.id ? record : { ...withoutSyncFields(record), pulledAt: isoNow() };
    return { ...asNow, id, programId: idNow(record.programId) };
  };
  const workout = (record: DeviceRecord) => ({ ...record, routineId: idNow(record.routineId) });

  const all = (name: Collection, change: (record: DeviceRecord) => DeviceRecord) =>
    collections[name] && {
      [name]: collections[name].map((record) => (isObject(record) ? change(record) : record)),
    };
  return { ...collections, ...all("program", plan), ...all("routine", plan), ...all("workoutLog", workout) };
}

/** Optional fields: those set since the backup was made are cleared. */
const NOTHING = {
  description: null,
  coverImage: null,
  durationWeeks: null,
  daysPerWeek: null,
  sessionNames: null,
};

/**
 * Restored records count as local edits, or the server's version would win at the next move. One that was deleted here
 * comes back without its old sync snapshot, so that all of it is sent.
 */
export const asLocalEdit = (
  plan: DeviceRecord,
  storedRecord: DeviceRecord & { pulledAt?: string } = { ...plan, pulled: undefined },
): DeviceRecord => ({
  ...storedRecord,
  ...NOTHING,
  ...withoutSyncFields(plan),
  updatedAt: editTime(storedRecord),
});

interface Arrangement {
  exportedAt: string;
  collections: Partial<Record<Collection, DeviceRecord[]>>;
  deletions?: ProgramDeletion[];
}

/**
 * A backup without its deletions of programs that were trained with on this phone since. Such a program keeps its days,
 * too.
 */
export async function withoutDeletionsOfUsed<File extends Arrangement>(
  job: OwnedJob,
  file: File,
): Promise<File> {
  const deletions = asArray(file.deletions).filter(isObject);
  if (deletions.length === 0) return file;
  const madeAt = Date.parse(file.exportedAt);
  const isSince = ({ workoutDate }: WorkoutLog) => (parseTimestamp(workoutDate)?.getTime() ?? 0) > madeAt;
  const workouts = (await job.list<WorkoutLog>("workoutLog")).filter(isSince);
  const days = new Map((await job.list<DeviceRoutine>("routine")).map((day) => [day.id, day]));
  const used = new Set(
    workouts.flatMap(({ routineId }) => [routineId, days.get(routineId ?? "")?.programId]),
  );
  const kept = deletions.filter(({ id }) => used.has(id)).map(({ id }) => id);
  const inItsProgram = (day: DeviceRecord): DeviceRecord => {
    const { programId, orderInProgram } = (isObject(day) && days.get(String(day.id))) || {};
    return programId && kept.includes(programId) ? { ...day, programId, orderInProgram } : day;
  };
  const { routine } = file.collections;
  return {
    ...file,
    collections: { ...file.collections, ...(routine && { routine: routine.map(inItsProgram) }) },
    deletions: deletions.filter(({ id }) => !kept.includes(id)),
  };
}

/**
 * Restores deletions and the order of days. A new phone has pulled its programs from the server, which doesn't know
 * what was deleted or reordered on the old phone. Changes made after the backup stay.
 */
export async function restoreArrangement(
  job: OwnedJob,
  { exportedAt, collections: { program = [], routine = [] }, deletions }: Arrangement,
): Promise<void> {
  forgetIdChanges();
  forgetProgramDeletions([...program, ...routine].filter(isObject).map(({ id }) => String(id)));
  for (const { kind, id } of asArray(deletions).filter(isObject)) {
    const record = await job.get<DeviceProgram | DeviceRoutine>(kind === "program" ? kind : "routine", id);
    if (!record?.pulledAt || isTouched(record) || changedAt(record) > Date.parse(exportedAt)) continue;
    await job.remove(kind, id);
    rememberProgramDeletion(kind, id);
  }
  const storedDays = new Map(await job.entries("routine"));
  const moved = routine.filter(isObject).flatMap((day): [string, DeviceRecord][] => {
    const id = String(day.id);
    const storedDay = storedDays.get(id);
    const isMoved =
      storedDay && day.orderInProgram !== storedDay.orderInProgram && changedAt(day) > changedAt(storedDay);
    return isMoved
      ? [[id, { ...storedDay, orderInProgram: day.orderInProgram, updatedAt: editTime(storedDay) }]]
      : [];
  });
  await job.putAll("routine", moved);
}
