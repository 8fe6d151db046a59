import { requireLocalDataOwner } from "@/data/device/data-owner";
import { editTime } from "@/data/device/edit-times";
import { isSameId } from "@/data/device/programs/first-ids";
import type { DeviceRoutine } from "@/data/device/programs/server-programs";
import { getRecord, listRecords, newLocalId, putRecord } from "@/data/device/records";
import { numberOrZero } from "@/domain/numbers";
import { recordsIn } from "@/domain/training/lists";
import { byPlaceInProgram } from "@/domain/training/program-days";
import type { Routine, RoutineExercise } from "@/domain/training/records";
import { isoNow } from "@/platform/clock";
import { serially } from "@/platform/serially";

// A routine is one record with its exercise rows and their sets in it. Reading it, changing it and writing it back
// is one step.

export const rowsOf = (routine: Routine): RoutineExercise[] => recordsIn(routine.exercises);

/** A routine as it is answered: rows and sets in their order, whatever order they are stored in. */
export const sorted = (routine: DeviceRoutine): DeviceRoutine => ({
  ...routine,
  exercises: rowsOf(routine)
    .sort((a, b) => numberOrZero(a.order) - numberOrZero(b.order))
    .map((row) => ({
      ...row,
      setRows: recordsIn(row.setRows).sort((a, b) => numberOrZero(a.setNumber) - numberOrZero(b.setNumber)),
    })),
});

// Where a row was seen last, so that a change of it reads one routine instead of all.
const routineOfRow = new Map<string, string>();

export function rememberRows(routine: DeviceRoutine): DeviceRoutine {
  for (const { id } of rowsOf(routine)) if (id) routineOfRow.set(id, routine.id);
  return routine;
}

/** The routine that holds a row, or null. */
export async function routineWithRow(rowId: string): Promise<DeviceRoutine | null> {
  const holdsRow = (routine: DeviceRoutine) => rowsOf(routine).some(({ id }) => isSameId(id, rowId));
  const known = await getRecord<DeviceRoutine>("routine", routineOfRow.get(rowId));
  if (known && holdsRow(known)) return known;
  return (await listRecords<DeviceRoutine>("routine")).map(rememberRows).find(holdsRow) ?? null;
}

export const storeNewRoutine = (fields: Routine): Promise<DeviceRoutine> => {
  const routine: DeviceRoutine = {
    ...fields,
    id: newLocalId("routine"),
    programId: fields.programId ?? null,
    exercises: fields.exercises ?? [],
    createdById: requireLocalDataOwner(),
    createdAt: isoNow(),
    local: true,
  };
  return putRecord("routine", routine.id, rememberRows(routine));
};

export const changeRoutine = (
  id: string,
  change: (routine: DeviceRoutine) => Partial<DeviceRoutine>,
): Promise<DeviceRoutine> =>
  serially(`routine ${id}`, async () => {
    const routine = await getRecord<DeviceRoutine>("routine", id);
    if (!routine) throw new Error("Routine not found on this device");
    return putRecord("routine", id, { ...routine, ...change(routine), id, updatedAt: editTime(routine) });
  });

/** Every change of rows or sets is a new version of the routine; one of its details is not. */
export const changeRows = async (
  routineId: string,
  change: (rows: RoutineExercise[]) => RoutineExercise[],
): Promise<DeviceRoutine> =>
  rememberRows(
    await changeRoutine(routineId, (routine) => ({
      exercises: change(rowsOf(routine)),
      version: (routine.version ?? 0) + 1,
    })),
  );

/** The days of a program, in their order. */
export const daysOf = (routines: readonly DeviceRoutine[], programId: string): DeviceRoutine[] =>
  routines.filter((routine) => routine.programId === programId).sort(byPlaceInProgram);

export const readDaysOf = async (programId: string): Promise<DeviceRoutine[]> =>
  daysOf(await listRecords<DeviceRoutine>("routine"), programId);

/** The place of one more day. */
export const nextPlace = async (programId: string): Promise<number> =>
  Math.max(-1, ...(await readDaysOf(programId)).map(({ orderInProgram }) => numberOrZero(orderInProgram))) +
  1;
