import { readMoment } from "@/domain/dates";
import { asArray } from "@/domain/replies";
import type { WorkoutLog } from "@/domain/training/records";
import { isObject } from "@/domain/values";
import { isoNow } from "@/platform/clock";
import { changedAt, editTime } from "../edit-times";
import { withoutNotes } from "../foreign-backup";
import { syncedServerIds } from "../outbox";
import type { OwnedJob } from "../owned-job";
import type { Collection, DeviceRecord } from "../records";
import { isTouched } from "./edits";
import { forgetNewIds } from "./first-ids";
import { forgetProgramDeletions, type ProgramDeletion, rememberProgramDeletion } from "./mirror";
import type { DeviceProgram, DeviceRoutine } from "./server-programs";

// A backup has programs and their days as they once were. Since then the server may have given them other ids, and have
// seen later versions of them.

/** Names those that were made here, and have been on the server since, by the ids that it has given them. */
export async function underServerIds(
  job: OwnedJob,
  collections: Partial<Record<Collection, DeviceRecord[]>>,
): Promise<typeof collections> {
  const serverIds = await syncedServerIds();
  const here = new Set<unknown>();
  for (const kind of ["program", "routine"] as const)
    for (const [id] of await job.entries(kind)) here.add(id);
  const idNow = <Id>(id: Id) => (here.has(id) ? id : (serverIds.get(String(id)) ?? id));

  const plan = (record: DeviceRecord) => {
    const id = idNow(record.id);
    const asNow = id === record.id ? record : { ...withoutNotes(record), pulledAt: isoNow() };
    return { ...asNow, id, programId: idNow(record.programId) };
  };
  const workout = (record: DeviceRecord) => ({ ...record, routineId: idNow(record.routineId) });

  const all = (name: Collection, change: (record: DeviceRecord) => DeviceRecord) =>
    collections[name] && {
      [name]: collections[name].map((record) => (isObject(record) ? change(record) : record)),
    };
  return { ...collections, ...all("program", plan), ...all("routine", plan), ...all("workoutLog", workout) };
}

/** What a program or a day may lack. Given since the backup was made, it goes again. */
const NOTHING = {
  description: null,
  coverImage: null,
  durationWeeks: null,
  daysPerWeek: null,
  sessionNames: null,
};

/**
 * What a backup brings is an edit made here. Else the server's version would win at the next move. One that was deleted
 * here comes back as a whole, whatever the server had when the backup was made.
 */
export const asEdited = (
  plan: DeviceRecord,
  held: DeviceRecord & { pulledAt?: string } = { ...plan, pulled: undefined },
): DeviceRecord => ({ ...held, ...NOTHING, ...withoutNotes(plan), updatedAt: editTime(held) });

interface Arrangement {
  exportedAt: string;
  collections: Partial<Record<Collection, DeviceRecord[]>>;
  deletions?: ProgramDeletion[];
}

/**
 * A backup without the deletions of what somebody has trained with on this phone since it was made. Such a program keeps
 * its days, too.
 */
export async function withoutDeletionsOfUsed<File extends Arrangement>(
  job: OwnedJob,
  file: File,
): Promise<File> {
  const deletions = asArray(file.deletions).filter(isObject);
  if (deletions.length === 0) return file;
  const madeAt = Date.parse(file.exportedAt);
  const isSince = ({ workoutDate }: WorkoutLog) => (readMoment(workoutDate)?.getTime() ?? 0) > madeAt;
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
 * Which programs and days there were, and in what order. A new phone has them from the server, which knows nothing of what
 * was deleted and moved on the phone of the backup. What has changed there after that stays.
 */
export async function restoreArrangement(
  job: OwnedJob,
  { exportedAt, collections: { program = [], routine = [] }, deletions }: Arrangement,
): Promise<void> {
  forgetNewIds();
  forgetProgramDeletions([...program, ...routine].filter(isObject).map(({ id }) => String(id)));
  for (const { kind, id } of asArray(deletions).filter(isObject)) {
    const held = await job.get<DeviceProgram | DeviceRoutine>(kind === "program" ? kind : "routine", id);
    if (!held?.pulledAt || isTouched(held) || changedAt(held) > Date.parse(exportedAt)) continue;
    await job.remove(kind, id);
    rememberProgramDeletion(kind, id);
  }
  const here = new Map(await job.entries("routine"));
  const moved = routine.filter(isObject).flatMap((day): [string, DeviceRecord][] => {
    const held = here.get(String(day.id));
    const isMoved = held && day.orderInProgram !== held.orderInProgram && changedAt(day) > changedAt(held);
    return isMoved
      ? [[String(day.id), { ...held, orderInProgram: day.orderInProgram, updatedAt: editTime(held) }]]
      : [];
  });
  await job.putAll("routine", moved);
}
