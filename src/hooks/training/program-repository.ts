import { failureCode, failureStatus } from "@/data/device/failure-kinds";
import { type Kind, removeFromMirror } from "@/data/device/programs/edits";
import {
  announceProgramMirrorStale,
  hasUnsyncedProgramChanges,
  isMirrorInUse,
  isOfflineProgramWorkspace,
  markProgramChangesUnsynced,
  programPushEndedOrLate,
} from "@/data/device/programs/mirror";
import { nullIfNotFound } from "@/data/device/programs/server-programs";
import { currentIdOf, hasLocalId } from "@/data/device/programs/stable-ids";
import { isLocalStorageMode, SERVER_MODE } from "@/data/device/storage-mode";
import { readStorageMove } from "@/data/device/storage-move";
import { programs } from "@/data/server/endpoints/programs";
import { routineExercises } from "@/data/server/endpoints/routine-exercises";
import { routines } from "@/data/server/endpoints/routines";
import { asArray, unwrap } from "@/domain/replies";
import type { SetValues } from "@/domain/training/planned-sets";
import type { ProgramVisibility } from "@/domain/training/program-sharing";
import type { Program, Routine, RoutineExercise } from "@/domain/training/records";
import { isObject } from "@/domain/values";
import { translateOutsideReact } from "@/i18n/locale";
import type { NewRows, RowChanges, SupersetChange } from "@/sync/on-device/routine-rows";
import { withIdsReplaced } from "@/sync/queue/entry-links";

// Programs are on the server, only on the device, or on the server with a mirror here for offline use. Each call
// decides anew which of these applies.

type Device = typeof import("@/sync/on-device/repository").deviceRepository;

// Loaded at the first call, since most people never need it. Not by `import()`: offline, the browser couldn't fetch a
// separate file.
const deviceRepository = (): Device => require("@/sync/on-device/repository").deviceRepository;

/** An operation in two versions: a request to the server, and its equivalent on the device. */
interface Operation<Answer> {
  isWrite: boolean;
  onServer: () => Promise<Answer>;
  onDevice: (device: Device) => Promise<Answer>;
}

type OnServer<Answer> = Operation<Answer>["onServer"];
type OnDevice<Answer> = Operation<NoInfer<Answer>>["onDevice"];

const read = <Answer>(onServer: OnServer<Answer>, onDevice: OnDevice<Answer>): Operation<Answer> => ({
  isWrite: false,
  onServer,
  onDevice,
});

const write = <Answer>(onServer: OnServer<Answer>, onDevice: OnDevice<Answer>): Operation<Answer> => ({
  isWrite: true,
  onServer,
  onDevice,
});

const needsConnectionError = () => new Error(translateOutsideReact("offline.programsNeedConnection"));

const isNotOnDevice = (error: unknown): boolean =>
  /not found on this device/i.test(String((error as Error | null)?.message));

const isNothing = (answer: unknown): boolean => isObject(answer) && answer.data === null;

/** `operationNow` builds the operation with the current ids: a push may be replacing them. */
async function run<Answer>(operationNow: () => Operation<Answer>, isMadeHere: boolean): Promise<Answer> {
  const { isWrite, onDevice } = operationNow();
  if (isLocalStorageMode()) return onDevice(deviceRepository());
  const isOffline = isOfflineProgramWorkspace();
  // Until a move to the server has ended, the server ids of records created here aren't known. And each of its retries
  // sends the mirror, which has to include all edits made in between.
  const isMoving = readStorageMove()?.to === SERVER_MODE;
  if (isMoving || isMirrorInUse({ isMadeHere }))
    try {
      // Marked before the edit, too, so that a push that ends meanwhile doesn't mark it as synced.
      if (isWrite && !isOffline) markProgramChangesUnsynced();
      const answer = await onDevice(deviceRepository());
      // Program edits aren't queued in the outbox: the mirror keeps track of what is unsynced.
      if (isWrite) markProgramChangesUnsynced();
      if (isWrite && !isOffline) announceProgramMirrorStale();
      if (isWrite || isOffline || !isNothing(answer)) return answer;
    } catch (error) {
      if (!isNotOnDevice(error)) throw error;
    }
  if (isWrite && isOffline) throw needsConnectionError();
  const answer = await operationNow().onServer();
  if (isWrite) announceProgramMirrorStale();
  return answer;
}

/** Older servers don't accept a whole order: then the rows that have moved are updated one by one. */
async function reorderOnServer(routineId: string, rowIds: string[]): Promise<unknown> {
  try {
    return await routines.reorderExercises(routineId, rowIds);
  } catch (error) {
    if (![404, 405].includes(failureStatus(error)) || failureCode(error)) throw error;
  }
  const routine = await routines.get(routineId).catch(() => null);
  const places = new Map(asArray(unwrap(routine)?.exercises).map(({ id, order }) => [id, order]));
  for (const [order, rowId] of rowIds.entries())
    if (places.get(rowId) !== order) await routineExercises.update(rowId, { order });
  return null;
}

/** After a failed push the mirror may still have an older order to send. */
async function reorderDaysOnServer(programId: string, routineIds: string[]): Promise<unknown> {
  const answer = await programs.reorderRoutines(programId, routineIds);
  if (hasUnsyncedProgramChanges())
    await deviceRepository()
      .reorderProgramRoutines(programId, routineIds)
      .catch(() => undefined);
  return answer;
}

// A 404 counts as deleted: an earlier try may have lost its response. The record is deleted here as well: during an
// interrupted move to the phone the mirror isn't refreshed, and the record would reappear in the end.
async function deleted(kind: Kind, id: string, onServer: Promise<unknown>): Promise<void> {
  await nullIfNotFound(onServer);
  await removeFromMirror(kind, id).catch(() => undefined);
}

type Operations = Record<string, (...asked: never[]) => Operation<unknown>>;

type Running<All extends Operations> = {
  [Name in keyof All]: All[Name] extends (...asked: infer Asked) => Operation<infer Answer>
    ? (...asked: Asked) => Promise<Answer>
    : never;
};

/**
 * Before each operation, waits up to two seconds for a push of offline edits (after that, the mirror is used), and
 * replaces outdated local ids, which a screen may still hold.
 */
const afterPush = <All extends Operations>(all: All): Running<All> => {
  const running = Object.entries(all).map(([name, operation]) => [
    name,
    async (...asked: never[]) => {
      await programPushEndedOrLate();
      const askedNow = () => withIdsReplaced(asked, currentIdOf);
      return run(() => operation(...askedNow()), hasLocalId(askedNow()));
    },
  ]);
  return Object.fromEntries(running);
};

export const programRepository = afterPush({
  listPrograms: (params?: object | null) =>
    read(
      () => programs.list(params),
      (device) => device.listPrograms(params),
    ),
  getProgram: (id: string) =>
    read(
      () => programs.get(id),
      (device) => device.getProgram(id),
    ),
  createProgram: (body: Program) =>
    write(
      () => programs.create(body),
      (device) => device.createProgram(body),
    ),
  updateProgram: (id: string, body: Program) =>
    write(
      () => programs.update(id, body),
      (device) => device.updateProgram(id, body),
    ),
  /** Not possible offline: a push of edits doesn't include the visibility. */
  shareProgram: (id: string, visibility: ProgramVisibility) =>
    write(
      () => programs.update(id, { visibility }),
      async (device) => {
        if (isOfflineProgramWorkspace()) throw needsConnectionError();
        if (!isLocalStorageMode()) {
          // A program created here keeps its local id until it is fully uploaded.
          const { serverId } = unwrap(await device.getProgram(id)) ?? {};
          await programs.update(serverId ?? id, { visibility });
        }
        return device.updateProgram(id, { visibility });
      },
    ),
  deleteProgram: (id: string) =>
    write<unknown>(
      () => deleted("program", id, programs.remove(id)),
      (device) => device.deleteProgram(id),
    ),
  addRoutineToProgram: (programId: string, body: Routine) =>
    write(
      () => programs.addRoutine(programId, body),
      (device) => device.addRoutineToProgram(programId, body),
    ),
  reorderProgramRoutines: (programId: string, routineIds: string[]) =>
    write<unknown>(
      () => reorderDaysOnServer(programId, routineIds),
      (device) => device.reorderProgramRoutines(programId, routineIds),
    ),
  detachRoutineFromProgram: (programId: string, routineId: string) =>
    write<unknown>(
      () => nullIfNotFound(programs.detachRoutine(programId, routineId)),
      (device) => device.detachRoutineFromProgram(programId, routineId),
    ),

  listRoutines: (params?: object | null) =>
    read(
      () => routines.list(params),
      (device) => device.listRoutines(params),
    ),
  getRoutine: (id: string) =>
    read(
      () => routines.get(id),
      (device) => device.getRoutine(id),
    ),
  /** Without an id the routine is new. */
  saveRoutine: (id: string | null | undefined, body: Routine) =>
    write(
      () => (id ? routines.update(id, body) : routines.create(body)),
      (device) => (id ? device.updateRoutine(id, body) : device.createRoutine(body)),
    ),
  cloneRoutine: (id: string, body: { name?: string } = {}) =>
    write(
      () => routines.clone(id, body),
      (device) => device.cloneRoutine(id, body),
    ),
  deleteRoutine: (id: string) =>
    write<unknown>(
      () => deleted("routine", id, routines.remove(id)),
      (device) => device.deleteRoutine(id),
    ),

  // Only the device needs the exercises' details: the server has them.
  addExercisesToRoutine: (routineId: string, { exercises, ...body }: NewRows) =>
    write<unknown>(
      () => routines.addExercises(routineId, body),
      (device) => device.addExercisesToRoutine(routineId, { ...body, exercises }),
    ),
  replaceRoutineExercises: (routineId: string, { exercises }: { exercises: RoutineExercise[] }) =>
    write(
      () =>
        routines.replaceExercises(routineId, { exercises: exercises.map(({ exercise: _, ...row }) => row) }),
      (device) => device.replaceRoutineExercises(routineId, { exercises }),
    ),
  updateRoutineExercise: (rowId: string, { exercise, ...body }: RowChanges) =>
    write<unknown>(
      () => routineExercises.update(rowId, body),
      (device) => device.updateRoutineExercise(rowId, { ...body, exercise }),
    ),
  reorderRoutineExercises: (routineId: string, rowIds: string[]) =>
    write<unknown>(
      () => reorderOnServer(routineId, rowIds),
      (device) => device.reorderRoutineExercises(routineId, rowIds),
    ),
  deleteRoutineExercise: (rowId: string) =>
    write<unknown>(
      () => nullIfNotFound(routineExercises.remove(rowId)),
      (device) => device.deleteRoutineExercise(rowId),
    ),
  createSuperset: (body: SupersetChange) =>
    write<unknown>(
      () => routineExercises.superset(body),
      (device) => device.createSuperset(body),
    ),

  addExerciseSet: (rowId: string, body: SetValues = {}) =>
    write(
      () => routineExercises.addSet(rowId, body),
      (device) => device.addExerciseSet(rowId, body),
    ),
  updateExerciseSet: (rowId: string, setId: string, body: SetValues) =>
    write(
      () => routineExercises.updateSet(rowId, setId, body),
      (device) => device.updateExerciseSet(rowId, setId, body),
    ),
  deleteExerciseSet: (rowId: string, setId: string) =>
    write<unknown>(
      () => nullIfNotFound(routineExercises.removeSet(rowId, setId)),
      (device) => device.deleteExerciseSet(rowId, setId),
    ),
});
