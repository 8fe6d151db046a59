import { failureCode, failureStatus } from "@/data/device/failure-kinds";
import { type Kind, removeCopy } from "@/data/device/programs/edits";
import { hasLocalId, idNow } from "@/data/device/programs/first-ids";
import {
  announceProgramMirrorStale,
  hasUnsyncedProgramChanges,
  isCopyInUse,
  isOfflineProgramWorkspace,
  markProgramChangesUnsynced,
  programPushEndedOrLate,
} from "@/data/device/programs/mirror";
import { unlessMissing } from "@/data/device/programs/server-programs";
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
import { withIdsReplaced } from "../core/entry-links";
import type { NewRows, RowChanges, SupersetChange } from "../device/routine-rows";

// Programs live on the server, on the device alone, or on the server with a copy here that can be read and edited
// without a connection. Which of them it is, is asked at every call.

type Device = typeof import("../device/repository").deviceRepository;

// Most people never need it, so it is set up at the first call. It has no file of its own to load: without a
// connection the browser couldn't fetch one.
const deviceRepository = (): Device => require("../device/repository").deviceRepository;

/** What the server is asked, and the device, which answers what the server would. */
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

const isNotCopied = (error: unknown): boolean =>
  /not found on this device/i.test(String((error as Error | null)?.message));

const isNothing = (answer: unknown): boolean => isObject(answer) && answer.data === null;

/** `operationNow` names what is asked for as it is called by then: a push may be giving it another id. */
async function run<Answer>(operationNow: () => Operation<Answer>, isMadeHere: boolean): Promise<Answer> {
  const { isWrite, onDevice } = operationNow();
  if (isLocalStorageMode()) return onDevice(deviceRepository());
  const isOffline = isOfflineProgramWorkspace();
  // Until a move to the server has ended, nobody knows what was made here by its id there. And each try sends the copy,
  // which must lack nothing that was changed between two of them.
  const isMoving = readStorageMove()?.to === SERVER_MODE;
  if (isMoving || isCopyInUse({ isMadeHere }))
    try {
      // A push that ends meanwhile mustn't take this edit for sent.
      if (isWrite && !isOffline) markProgramChangesUnsynced();
      const answer = await onDevice(deviceRepository());
      // Programs don't wait in the queue: the copy remembers what the server doesn't know yet.
      if (isWrite) markProgramChangesUnsynced();
      if (isWrite && !isOffline) announceProgramMirrorStale();
      if (isWrite || isOffline || !isNothing(answer)) return answer;
    } catch (error) {
      if (!isNotCopied(error)) throw error;
    }
  if (isWrite && isOffline) throw needsConnectionError();
  const answer = await operationNow().onServer();
  if (isWrite) announceProgramMirrorStale();
  return answer;
}

/** An older server takes no whole order: then the rows that have moved get their place one by one. */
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

/** The copy may still owe the server an older order, after a push that has failed. */
async function reorderDaysOnServer(programId: string, routineIds: string[]): Promise<unknown> {
  const answer = await programs.reorderRoutines(programId, routineIds);
  if (hasUnsyncedProgramChanges())
    await deviceRepository()
      .reorderProgramRoutines(programId, routineIds)
      .catch(() => undefined);
  return answer;
}

// What is gone already, perhaps by a try whose answer got lost, counts as deleted. The copy goes, too: while a move to the
// phone is broken off nobody takes it anew, and it would be there again in the end.
async function deleted(kind: Kind, id: string, onServer: Promise<unknown>): Promise<void> {
  await unlessMissing(onServer);
  await removeCopy(kind, id).catch(() => undefined);
}

type Operations = Record<string, (...asked: never[]) => Operation<unknown>>;

type Running<All extends Operations> = {
  [Name in keyof All]: All[Name] extends (...asked: infer Asked) => Operation<infer Answer>
    ? (...asked: Asked) => Promise<Answer>
    : never;
};

/**
 * Whoever has had something open since before it was sent still names it by its first id. What was edited without a
 * connection goes first, for two seconds: then the copy is shown and edited on.
 */
const afterPush = <All extends Operations>(all: All): Running<All> => {
  const running = Object.entries(all).map(([name, operation]) => [
    name,
    async (...asked: never[]) => {
      await programPushEndedOrLate();
      const askedNow = () => withIdsReplaced(asked, idNow);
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
  /** Not kept for later: what is sent of a copy doesn't say with whom a program is shared. */
  shareProgram: (id: string, visibility: ProgramVisibility) =>
    write(
      () => programs.update(id, { visibility }),
      async (device) => {
        if (isOfflineProgramWorkspace()) throw needsConnectionError();
        if (!isLocalStorageMode()) {
          // What was made here keeps its own id until all of it has arrived.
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
      () => unlessMissing(programs.detachRoutine(programId, routineId)),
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

  // The server knows the exercises; only the device has to be told what a row shows of them.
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
      () => unlessMissing(routineExercises.remove(rowId)),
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
      () => unlessMissing(routineExercises.removeSet(rowId, setId)),
      (device) => device.deleteExerciseSet(rowId, setId),
    ),
});
