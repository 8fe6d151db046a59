import { QueryClient } from "@tanstack/react-query";
import { act, renderHook, waitFor } from "@testing-library/react-native";
import { switchServerDataToDevice } from "@/data/device/move-to-phone";
import { outboxCount } from "@/data/device/outbox";
import * as records from "@/data/device/records";
import { clearAllCollections, setLocalDataOwner } from "@/data/device/records";
import { isLocalStorageMode, rememberStorageMode } from "@/data/device/storage-mode";
import { followStorageMode } from "@/data/device/user-storage-mode";
import { authClient } from "@/data/server/auth-client";
import { users } from "@/data/server/endpoints/users";
import { toIsoDate } from "@/domain/dates";
import { unwrap } from "@/domain/replies";
import { DEMO_PASSWORD as password } from "../../../dev-platform/demo/accounts";
import { runningPlatform } from "../../../test/running-platform";
import { withCache } from "../../../test/with-cache";
import { mutateWithOutbox } from "../core/mutate-with-outbox";
import { hideWaitingEntries } from "../core/sender";
import { useDailyLog } from "../day/daily-logs";
import { getDailyLog, listMeasurements } from "../device/days";
import { resumeStorageMove } from "./storage-switch";

const platform = runningPlatform();

afterEach(hideWaitingEntries);

beforeEach(async () => {
  await platform.control.reset();
  await authClient.signIn.username({ username: "mia", password });
  const session = await authClient.getSession();
  await setLocalDataOwner(session.data?.user.id ?? "");
  await clearAllCollections();
  rememberStorageMode("server");
});

test("what is logged while a move to the device is broken off stands there after its end", async () => {
  const date = toIsoDate(new Date());
  const meals = async () => (await getDailyLog({ date })).data.mealLogs?.map(({ notes }) => notes) ?? [];

  // The app is closed while the days are being stored.
  const put = jest.spyOn(records, "putRecords").mockRejectedValueOnce(new Error("Closed"));
  await expect(switchServerDataToDevice()).rejects.toThrow("Closed");
  put.mockRestore();
  expect(isLocalStorageMode()).toBe(true);
  await mutateWithOutbox("nutrition.log", {
    type: "MEAL_COMPLETED",
    payload: { mealName: "Late soup", date: `${date}T12:00:00.000Z` },
  });
  await resumeStorageMove(new QueryClient());
  expect(await meals()).toEqual([expect.any(String), "Late soup"]);
  expect(await outboxCount()).toBe(0);
});

test("data that come beside the answer's record reach the phone too", async () => {
  const payload = {
    version: 1,
    exportedAt: "2026-05-02T08:00:00.000Z",
    collections: { measurement: [{ id: "m1", date: "2026-05-01", weight: 70 }] },
    photos: [],
  };
  jest.spyOn(users, "storageMode").mockResolvedValueOnce({ data: {}, payload });
  await switchServerDataToDevice();
  expect((await listMeasurements()).data).toMatchObject([{ id: "m1", weight: 70 }]);
});

test("signed in again after the move has been broken off, a client sees the days loading until they are here", async () => {
  await platform.control.fault({ method: "PATCH", path: "/users/me/storage-mode", drop: "answer" });
  await expect(switchServerDataToDevice()).rejects.toThrow();
  await followStorageMode(unwrap(await users.me()));
  const { client, wrapper } = withCache();
  const { result } = renderHook(() => useDailyLog({ date: toIsoDate(new Date()) }), { wrapper });
  await act(() => new Promise((resolve) => setTimeout(resolve, 500)));
  expect(result.current).toMatchObject({ isLoading: true, data: undefined });

  await platform.control.clearFaults();
  await act(() => resumeStorageMove(client));
  const meals = () => unwrap(result.current.data)?.mealLogs;
  await waitFor(() => expect(meals()).toHaveLength(1));
});
