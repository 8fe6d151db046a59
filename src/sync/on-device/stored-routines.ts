import { requireLocalDataOwner } from "@/data/device/data-owner";
import { editTime } from "@/data/device/edit-times";
import type { DeviceRoutine } from "@/data/device/programs/server-programs";
import { isSameId } from "@/data/device/programs/stable-ids";
import { getRecord, listRecords, newLocalId, putRecord } from "@/data/device/records";
import { serially } from "@/data/serially";
import { numberOrZero } from "@/domain/numbers";
import { recordsIn } from "@/domain/training/lists";
import { byPlaceInProgram } from "@/domain/training/program-days";
import type { Routine, RoutineExercise } from "@/domain/training/records";
import { isoNow } from "@/platform/clock";

// A routine is one record that contains its exercise rows and their sets. It is read, changed and written under a
// mutex.

export const rowsOf = (routine: Routine): RoutineExercise[] => recordsIn(routine.exercises);

/** A routine with its rows and sets in order, whatever order they are stored in. */
export const withSortedRows = (routine: DeviceRoutine): DeviceRoutine => ({
  ...routine,
  exercises: rowsOf(routine)
    .sort((a, b) => numberOrZero(a.order) - numberOrZero(b.order))
    .map((row) => ({
      ...row,
      setRows: recordsIn(row.setRows).sort((a, b) => numberOrZero(a.setNumber) - numberOrZero(b.setNumber)),
    })),
});

// The last known routine of each row, so that changing a row reads one routine instead of all.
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

/** The `orderInProgram` for a new last day. */
export const nextPlace = async (programId: string): Promise<number> =>
  Math.max(-1, ...(await readDaysOf(programId)).map(({ orderInProgram }) => numberOrZero(orderInProgram))) +
  1;
