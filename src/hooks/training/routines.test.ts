import { act, renderHook } from "@testing-library/react-native";
import { setLocalDataOwner } from "@/data/device/records";
import { rememberStorageMode } from "@/data/device/storage-mode";
import { queryKeys } from "@/data/server/query-keys";
import { asArray, type Reply, unwrap } from "@/domain/replies";
import type { Routine } from "@/domain/training/records";
import { withCache } from "../../../test/with-cache";
import { programRepository } from "./program-repository";
import { useDeleteRoutine, useReplaceRoutineExercises, useSaveRoutine } from "./routines";

test("in device-only mode a workout can be renamed and deleted without a deadlock", async () => {
  await setLocalDataOwner("ann");
  rememberStorageMode("local");
  const id = unwrap(await programRepository.saveRoutine(null, { name: "Legs" }))?.id ?? "";
  const { wrapper } = withCache();
  const { result } = renderHook(() => ({ save: useSaveRoutine(), remove: useDeleteRoutine() }), { wrapper });
  const names = async () => asArray(await programRepository.listRoutines()).map(({ name }) => name);

  await act(async () => void (await result.current.save.mutateAsync({ id, body: { name: "Arms" } })));
  expect(await names()).toEqual(["Arms"]);
  await act(async () => void (await result.current.remove.mutateAsync(id)));
  expect(await names()).toEqual([]);
});

test("replaced exercises show in the cached routine, from which a workout starts on a slow connection", async () => {
  await setLocalDataOwner("ann");
  rememberStorageMode("local");
  const routine = unwrap(await programRepository.saveRoutine(null, { name: "Legs" }));
  const id = routine?.id ?? "";
  const { client, wrapper } = withCache();
  client.setQueryData(queryKeys.routine(id), { data: routine });
  const { result } = renderHook(() => useReplaceRoutineExercises(), { wrapper });
  const exercises = [{ exerciseId: "squat" }];
  await act(async () => void (await result.current.mutateAsync({ routineId: id, exercises })));
  expect(unwrap(client.getQueryData<Reply<Routine>>(queryKeys.routine(id)))?.exercises).toMatchObject(
    exercises,
  );
});
