import { getLocalDataOwner, requireLocalDataOwner } from "@/data/device/data-owner";
import { editTime } from "@/data/device/edit-times";
import { rememberProgramDeletion } from "@/data/device/programs/mirror";
import type { DeviceProgram, DeviceRoutine, NotContent } from "@/data/device/programs/server-programs";
import { getRecord, listRecords, newLocalId, putRecord, removeRecord } from "@/data/device/records";
import { serially } from "@/data/serially";
import type { AllFields } from "@/domain/all-fields";
import { numberOrZero } from "@/domain/numbers";
import { recordsIn } from "@/domain/training/lists";
import type { Program, Routine } from "@/domain/training/records";
import { isoNow } from "@/platform/clock";
import { envelope } from "./envelope";
import { applyLimit, type ListParams, newestFirst } from "./lists";
import {
  changeRoutine,
  daysOf,
  nextPlace,
  readDaysOf,
  rememberRows,
  rowsOf,
  storeNewRoutine,
  withSortedRows,
} from "./stored-routines";

// The server's operations on programs and their days, implemented on the device: for device-only mode, and for the
// mirror that is edited offline. Callers recognise a record that isn't here by the message "not found on this device",
// so its words have to stay.

const inProgramTurn = <Answer>(id: string, job: () => Promise<Answer>): Promise<Answer> =>
  serially(`program ${id}`, job);

const withDays = (program: DeviceProgram, routines: readonly DeviceRoutine[]) => {
  const days = daysOf(routines, program.id).map((day) => ({
    ...day,
    _count: { ...day._count, exercises: rowsOf(day).length },
  }));
  return {
    ...program,
    // In the mirror, a coach's program keeps the server's `canEdit`: the server would refuse the edits later.
    canEdit: program.canEdit ?? true,
    routines: days,
    _count: { ...program._count, routines: days.length },
  };
};

async function programOrThrow(id: string): Promise<DeviceProgram> {
  const program = await getRecord<DeviceProgram>("program", id);
  if (!program) throw new Error("Program not found on this device");
  return program;
}

interface ProgramParams extends ListParams {
  skip?: unknown;
  mine?: unknown;
}

export async function listPrograms(params?: ProgramParams | null) {
  const programs = (await listRecords<DeviceProgram>("program"))
    .filter(({ createdById }) => !params?.mine || createdById === getLocalDataOwner())
    .sort(newestFirst("createdAt"));
  const routines = await listRecords<DeviceRoutine>("routine");
  const page = applyLimit(programs.slice(numberOrZero(params?.skip)), params ?? {});
  return envelope(page.map((program) => withDays(program, routines)));
}

export async function getProgram(id: string) {
  const program = await getRecord<DeviceProgram>("program", id);
  return envelope(program && withDays(program, await listRecords("routine")));
}

export async function createProgram(fields: Program) {
  const program: DeviceProgram = {
    ...fields,
    id: newLocalId("program"),
    createdById: requireLocalDataOwner(),
    createdAt: isoNow(),
    local: true,
  };
  await putRecord("program", program.id, program);
  return envelope({ ...program, canEdit: true, routines: [] });
}

export const updateProgram = (id: string, fields: Program) =>
  inProgramTurn(id, async () => {
    const program = await programOrThrow(id);
    const changed = { ...program, ...fields, id, updatedAt: editTime(program) };
    return envelope(withDays(await putRecord("program", id, changed), await listRecords("routine")));
  });

/** Its days stay, as standalone workouts. */
export const deleteProgram = (id: string) =>
  inProgramTurn(id, async () => {
    const orphanedRoutineIds = (await readDaysOf(id)).map((day) => day.id);
    for (const day of orphanedRoutineIds) await detach(day);
    await remove("program", id);
    return envelope({ id, orphanedRoutineIds });
  });

/**
 * Deletes a record, and stores a tombstone if the server may have it. After an interrupted move, that includes records
 * that were created here.
 */
async function remove(kind: "program" | "routine", id: string): Promise<void> {
  // Only routines have a `programId`.
  const { local, serverId, sent, programId } = (await getRecord<DeviceRoutine>(kind, id)) ?? {};
  await removeRecord(kind, id);
  rememberProgramDeletion(kind, serverId ?? (local && !sent ? null : id), programId);
}

const detach = (routineId: string) =>
  changeRoutine(routineId, () => ({ programId: null, orderInProgram: null }));

export const addRoutineToProgram = (programId: string, fields: Routine) =>
  inProgramTurn(programId, async () => {
    await programOrThrow(programId);
    const orderInProgram = await nextPlace(programId);
    return envelope(await storeNewRoutine({ ...fields, programId, orderInProgram }));
  });

/** The local id of a program. Until it is fully uploaded, callers may already use its server id. */
const idHere = async (programId: string): Promise<string> =>
  (await listRecords<DeviceProgram>("program")).find(({ serverId }) => serverId === programId)?.id ??
  programId;

export const reorderProgramRoutines = (programId: string, routineIds: readonly string[]) =>
  inProgramTurn(programId, async () => {
    const order = Array.isArray(routineIds) ? routineIds : [];
    const program = await idHere(programId);
    // A flag on the program, since a push in flight may mark the moved days as synced.
    const record = await getRecord<DeviceProgram>("program", program);
    if (record) await putRecord("program", program, { ...record, isOrderDue: true });
    for (const { id, serverId } of await readDaysOf(program)) {
      const place = order.findIndex((one) => one === id || one === serverId);
      if (place >= 0) await changeRoutine(id, () => ({ orderInProgram: place }));
    }
    return envelope(await readDaysOf(program));
  });

export async function detachRoutineFromProgram(_programId: string, routineId: string) {
  await detach(routineId);
  return envelope({ id: routineId, programId: null });
}

interface RoutineParams extends ListParams {
  createdById?: string | null;
  assignedToId?: string | null;
  isTemplate?: unknown;
}

export async function listRoutines(params?: RoutineParams | null) {
  const { createdById, assignedToId, isTemplate } = params ?? {};
  const wantsTemplates = isTemplate === true || isTemplate === "true";
  const routines = (await listRecords<DeviceRoutine>("routine"))
    .filter((routine) => !createdById || routine.createdById === createdById)
    .filter((routine) => !assignedToId || routine.assignedToId === assignedToId)
    .filter((routine) => (isTemplate ?? null) === null || Boolean(routine.isTemplate) === wantsTemplates)
    .sort(newestFirst("createdAt"));
  return envelope(applyLimit(routines, params ?? {}));
}

export async function getRoutine(id: string) {
  const routine = await getRecord<DeviceRoutine>("routine", id);
  return envelope(routine && withSortedRows(rememberRows(routine)));
}

export const createRoutine = async (fields: Routine) => envelope(await storeNewRoutine(fields));

/** Changes a routine's details; its rows have operations of their own. */
export async function updateRoutine(id: string, { exercises: _, ...fields }: Routine) {
  return envelope(withSortedRows(await changeRoutine(id, () => fields)));
}

export async function deleteRoutine(id: string) {
  await serially(`routine ${id}`, () => remove("routine", id));
  return envelope({ id });
}

/** A copy stays in its program, as the last day. */
export async function cloneRoutine(id: string, { name }: { name?: string } = {}) {
  const source = await getRecord<DeviceRoutine>("routine", id);
  if (!source) throw new Error("Routine not found on this device");
  // The state of syncing belongs to the original alone.
  const copy: AllFields<Routine, NotContent> = {
    name: name || source.name,
    description: source.description,
    coverImage: source.coverImage,
    durationWeeks: source.durationWeeks,
    daysPerWeek: source.daysPerWeek,
    sessionNames: source.sessionNames,
    isTemplate: source.isTemplate,
    assignedToId: source.assignedToId,
    exercises: rowsOf(source).map((row) => ({
      ...row,
      id: newLocalId("routineExercise"),
      setRows: recordsIn(row.setRows).map((set) => ({ ...set, id: newLocalId("routineExerciseSet") })),
    })),
  };
  return source.programId ? addRoutineToProgram(source.programId, copy) : createRoutine(copy);
}
