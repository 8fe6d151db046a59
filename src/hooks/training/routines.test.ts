import { act, renderHook } from "@testing-library/react-native";
import { setLocalDataOwner } from "@/data/device/records";
import { rememberStorageMode } from "@/data/device/storage-mode";
import { asArray, unwrap } from "@/domain/replies";
import { withCache } from "../../../test/with-cache";
import { programRepository } from "./program-repository";
import { useDeleteRoutine, useSaveRoutine } from "./routines";

test("a workout that is kept on the phone can be renamed and deleted", async () => {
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
