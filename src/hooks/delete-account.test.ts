import { act, renderHook, waitFor } from "@testing-library/react-native";
import { File, Paths } from "expo-file-system";
import { getFavoriteIds, toggleFavoriteFood } from "@/data/device/food-cache";
import { rememberHealthStart } from "@/data/device/health-start";
import { keepInterruptedPhoto, takePhotoFor } from "@/data/device/interrupted-photo";
import { changeDraft, pendingMessagesOf } from "@/data/device/pending-messages";
import { pushRecentActivityId } from "@/data/device/recent-activities";
import { listRecords, putRecord, setLocalDataOwner } from "@/data/device/records";
import { loadWorkoutDraft, saveWorkoutDraft } from "@/data/device/workout-drafts";
import { authClient } from "@/data/server/auth-client";
import { users } from "@/data/server/endpoints/users";
import { queryKeys } from "@/data/server/query-keys";
import { unwrap } from "@/domain/replies";
import { listFiles } from "@/platform/files/file-cache";
import { notice } from "@/platform/notice";
import { deviceStorage } from "@/platform/storage/device-storage";
import { DEMO_PASSWORD as password } from "../../dev-platform/demo/accounts";
import { runningPlatform } from "../../test/running-platform";
import { withCache } from "../../test/with-cache";
import { useDeleteMe } from "./delete-account";
import { useMe } from "./me";
import { clearUserSessionCache, leaveEndedSession } from "./session";

const platform = runningPlatform();
const place = { routineId: "legs", dateIso: "2026-05-01" as const };

const kept = async () => [
  Boolean(await loadWorkoutDraft(place)),
  (await getFavoriteIds()).length > 0,
  (await listRecords("dailyLog")).length > 0,
  "coach" in pendingMessagesOf("user-mia").get().drafts,
];

/** Mia's phone with some data on it, and the hook that deletes her account. */
async function deletion() {
  await platform.control.reset();
  await authClient.signIn.username({ username: "mia", password });
  await setLocalDataOwner("user-mia");
  await saveWorkoutDraft({ ...place, draft: { exercises: [{}], startedAt: 1 } as never });
  if ((await getFavoriteIds()).length === 0) await toggleFavoriteFood({ id: "rice" });
  changeDraft("user-mia", "coach", () => "Half a message");
  rememberHealthStart("user-mia", "2026-05-01");
  pushRecentActivityId("yoga");
  await putRecord("dailyLog", "2026-05-01", { logDate: "2026-05-01" });
  // Android has ended the app behind the camera.
  const before = jest.spyOn(Date, "now").mockReturnValue(Date.now() - 5000);
  void takePhotoFor("user-mia", () => new Promise(() => undefined));
  before.mockRestore();
  new File(Paths.cache, "ImagePicker", "front-view.jpeg").create({ intermediates: true });
  new File(Paths.cache, "ImagePicker", "front-view.jpeg").write("a photo");
  await keepInterruptedPhoto();
  const { client, wrapper } = withCache();
  client.setQueryData(queryKeys.me, { id: "user-mia", email: "mia@example.com" });
  const { result } = renderHook(() => useDeleteMe(), { wrapper });
  return () => act(() => result.current.mutateAsync());
}

test.each([
  ["a deleted account", false],
  ["one whose answer got lost", true],
])("%s leaves nothing on the phone", async (_name, isAnswerLost) => {
  const remove = await deletion();
  if (isAnswerLost) await platform.control.fault({ method: "DELETE", path: "/users/me", drop: "response" });
  await remove();
  expect(await kept()).toEqual([false, false, false, false]);
  expect(listFiles("ImagePicker")).toEqual([]);
  expect(deviceStorage.keys().filter((key) => key.endsWith("user-mia"))).toEqual([]);
  expect(await platform.control.records("people")).not.toContainEqual(
    expect.objectContaining({ id: "user-mia" }),
  );
});

test("the phone is the next person's at once, and nobody hears that their session has ended", async () => {
  const told = jest.spyOn(notice, "info");
  await deletion();
  const { client, wrapper } = withCache();
  const reader = renderHook(() => ({ me: useMe(), remove: useDeleteMe() }), { wrapper });
  await waitFor(() => expect(unwrap(reader.result.current.me.data)?.id).toBe("user-mia"));
  await act(() => reader.result.current.remove.mutateAsync());
  await waitFor(() => expect(reader.result.current.me).toMatchObject({ data: undefined, isError: true }));
  await leaveEndedSession(client);
  await authClient.signIn.username({ username: "jonas", password });
  await act(async () => {
    await clearUserSessionCache(client);
    client.setQueryData(queryKeys.me, await users.me());
  });
  await waitFor(() => expect(unwrap(reader.result.current.me.data)?.id).toBe("user-jonas"));
  expect(told).not.toHaveBeenCalled();
});

test("while the server refuses, everything stays", async () => {
  const remove = await deletion();
  await platform.control.fault({ method: "DELETE", path: "/users/me", status: 500 });
  await expect(remove()).rejects.toThrow();
  expect(await kept()).toEqual([true, true, true, true]);
});
