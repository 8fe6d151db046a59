import { QueryClient, QueryClientProvider, useQuery } from "@tanstack/react-query";
import { act, renderHook, waitFor } from "@testing-library/react-native";
import { File, Paths } from "expo-file-system";
import type { ReactNode } from "react";
import { getLocalDataOwner } from "@/data/device/data-owner";
import { getFavoriteIds, toggleFavoriteFood } from "@/data/device/food-cache";
import { readOfflineSession, rememberOfflineSession } from "@/data/device/offline-session";
import { clearOutbox, enqueueOutbox, listOutbox, outboxCount } from "@/data/device/outbox";
import * as records from "@/data/device/records";
import { getRecord, putRecord } from "@/data/device/records";
import { isLocalStorageMode } from "@/data/device/storage-mode";
import * as stores from "@/data/device/stores";
import { authClient } from "@/data/server/auth-client";
import { users } from "@/data/server/endpoints/users";
import { enablePushNotifications } from "@/data/server/push";
import { queryKeys } from "@/data/server/query-keys";
import {
  createQueryIdbPersister,
  getQueryPersistOptions,
  saveQueryCache,
} from "@/data/server/query-persister";
import type { CurrentUser } from "@/domain/records";
import { unwrap } from "@/domain/replies";
import { notice } from "@/platform/notice";
import { scheduleDailyReminder } from "@/platform/reminders";
import { writeDeviceItem } from "@/platform/storage/device-storage";
import { changesOn } from "@/sync/cache/optimistic-updates";
import { DEMO_PASSWORD as password } from "../../dev-platform/demo/accounts";
import * as notifications from "../../test/fake-notifications";
import { disk, openDatabaseSync } from "../../test/fake-sqlite";
import { runningPlatform } from "../../test/running-platform";
import { clearUserSessionCache, endSession, ensureSessionUserCache, leaveEndedSession } from "./session";
import { restControls, useRestTimer } from "./training/rest-timer";

const platform = runningPlatform();
let client: QueryClient;
beforeEach(async () => {
  await platform.control.reset();
  client = new QueryClient({
    defaultOptions: { queries: { retry: false, gcTime: Number.POSITIVE_INFINITY } },
  });
});
afterEach(async () => {
  await platform.control.clearFaults();
  await endSession(client);
  client.clear();
});

const fetchMe = async () => unwrap(await users.me());

/** Signs in as the entry screen does. */
async function signIn(username: string): Promise<CurrentUser | null> {
  const { error } = await authClient.signIn.username({ username, password });
  expect(error).toBeNull();
  await clearUserSessionCache(client);
  const me = await client.fetchQuery({ queryKey: queryKeys.me, queryFn: fetchMe });
  await ensureSessionUserCache(client, me);
  return me;
}

test("after a sign-out the cache has no copies of the pictures that were taken", async () => {
  await signIn("noah");
  const copies = ["ImagePicker", "ImageManipulator", "Camera"].map(
    (folder) => new File(Paths.cache, folder, "front-view.jpeg"),
  );
  for (const copy of copies) copy.create({ intermediates: true });
  await endSession(client);
  expect(copies.filter(({ exists }) => exists)).toEqual([]);
});

const OWNER_ON_DISK = "SELECT value FROM storage WHERE key = 'korvane.localDataOwner'";
const drink = { type: "nutrition.log", body: { foodId: "soup" } } as const;

test("on a full phone the next account sees no data of the former one, and why nothing can be stored", async () => {
  const before = await signIn("noah");
  await putRecord("dailyLog", "2026-05-01", { waterLiters: 1 });
  await enqueueOutbox(drink);
  disk.isFull = true;
  try {
    await endSession(client);
    expect([getLocalDataOwner(), await listOutbox()]).toEqual([null, []]);
    const next = await signIn("mia");
    expect([getLocalDataOwner(), next?.id === before?.id]).toEqual([next?.id, false]);
    expect([await getRecord("dailyLog", "2026-05-01"), await listOutbox()]).toEqual([null, []]);
    await expect(enqueueOutbox(drink)).rejects.toThrow("This phone’s storage is full");
  } finally {
    disk.isFull = false;
  }
  // A value that couldn't be written to the full disk is written with the next one.
  writeDeviceItem("korvane.test", "1");
  expect(openDatabaseSync("ExpoSQLiteStorage").getAllSync(OWNER_ON_DISK)).toEqual([
    { value: getLocalDataOwner() },
  ]);
});

test("two accounts on one phone see only their own data, which survive the other's sign-in", async () => {
  await signIn("mia");
  const onPhone = { id: "user-mia", role: "client", dataStorageMode: "local" } as const;
  client.setQueryData(queryKeys.me, onPhone);
  await ensureSessionUserCache(client, onPhone);
  await putRecord("dailyLog", "2026-05-01", { waterLiters: 1 });
  await putRecord("program", "strength", { title: "Strength" });
  await toggleFavoriteFood({ id: "soup", name: "Soup" });
  await enqueueOutbox(drink);
  restControls.start(90);
  expect(isLocalStorageMode()).toBe(true);
  await endSession(client);
  expect([getLocalDataOwner(), client.getQueryData(queryKeys.me)]).toEqual([null, undefined]);

  await signIn("sara");
  expect(renderHook(() => useRestTimer()).result.current.status).toBe("idle");
  expect(isLocalStorageMode()).toBe(false);
  expect([await getRecord("dailyLog", "2026-05-01"), await getFavoriteIds(), await outboxCount()]).toEqual([
    null,
    [],
    0,
  ]);
  await enqueueOutbox({ type: "body.addMeasurement", body: {} });
  await clearOutbox();
  await endSession(client);

  await signIn("mia");
  expect(await getRecord("dailyLog", "2026-05-01")).toEqual({ waterLiters: 1 });
  expect(await getRecord("program", "strength")).toMatchObject({ title: "Strength" });
  expect(await getFavoriteIds()).toEqual(["soup"]);
  expect(await listOutbox()).toMatchObject([drink]);
  await clearOutbox();
});

test("a phone in device-only mode is never in server mode during a sign-in, not even for a moment", async () => {
  await signIn("mia");
  const onPhone = { id: "user-mia", role: "client", dataStorageMode: "local" } as const;
  client.setQueryData(queryKeys.me, onPhone);
  await ensureSessionUserCache(client, onPhone);
  await putRecord("dailyLog", "2026-05-01", { waterLiters: 1 });
  await endSession(client);
  // Another phone has moved the data meanwhile. The records take a while to read.
  const modes: boolean[] = [];
  const { listEntries } = records;
  const reading = jest.spyOn(records, "listEntries").mockImplementation(async (name) => {
    modes.push(isLocalStorageMode());
    return listEntries(name);
  });
  await signIn("mia");
  reading.mockRestore();
  expect(modes).toEqual([true]);
});

test("queued writes survive a session that the server has ended", async () => {
  await signIn("mia");
  await enqueueOutbox(drink);
  await platform.control.endSessions("mia");
  await expect(fetchMe()).rejects.toMatchObject({ status: 401 });
  await clearUserSessionCache(client);
  expect(await listOutbox()).toEqual([]);
  await signIn("mia");
  expect(await listOutbox()).toMatchObject([drink]);
  await clearOutbox();
});

test("reminders of an account whose session has expired are cancelled at the next sign-in", async () => {
  await signIn("mia");
  const text = { title: "Drink", body: "A glass of water", data: {} };
  await scheduleDailyReminder({ identifier: "korvane-reminder-1101", ...text, hour: 10, minute: 0 });
  await platform.control.endSessions("mia");
  await signIn("sara");
  expect(await notifications.getAllScheduledNotificationsAsync()).toEqual([]);
});

test("an ended session clears notices, push token and offline session, and is reported once", async () => {
  const [told, cleared] = [jest.spyOn(notice, "info"), jest.spyOn(notice, "clear")];
  const dropToken = jest.spyOn(notifications, "unregisterForNotificationsAsync");
  await signIn("mia");
  rememberOfflineSession({ userId: "user-mia", role: "client", dataStorageMode: "local" });
  await enablePushNotifications();
  await platform.control.endSessions("mia");
  await Promise.all([leaveEndedSession(client), leaveEndedSession(client)]);
  expect([getLocalDataOwner(), readOfflineSession()]).toEqual([null, null]);
  await waitFor(() => expect(dropToken).toHaveBeenCalledTimes(1));
  expect(cleared).toHaveBeenCalled();
  expect(told).toHaveBeenCalledTimes(1);

  // During a sign-out, refused requests cause no notice.
  await signIn("mia");
  const leaving = endSession(client);
  await Promise.all([leaving, leaveEndedSession(client)]);
  expect(told).toHaveBeenCalledTimes(1);
});

test("a mounted query for the user shows the next account, without optimistic updates of the former", async () => {
  await signIn("mia");
  const wrapper = ({ children }: { children: ReactNode }) => (
    <QueryClientProvider client={client}>{children}</QueryClientProvider>
  );
  const { result, unmount } = renderHook(
    () => useQuery<CurrentUser | null>({ queryKey: queryKeys.me, queryFn: fetchMe }),
    { wrapper },
  );
  await waitFor(() => expect(result.current.data?.id).toBe("user-mia"));
  client.setQueryData(["plans"], "mia's");
  await act(async () => {
    changesOn(client).apply((cache) =>
      cache.update<CurrentUser>(queryKeys.me, (me) => me && { ...me, name: "!" }),
    );
  });
  await act(() => signIn("sara"));
  await waitFor(() => expect(result.current.data).toMatchObject({ id: "user-sara", name: "Sara Lindt" }));
  expect(client.getQueryData(["plans"])).toBeUndefined();
  unmount();
});

test("queries on screen are emptied at a sign-out, and refetched only after the next sign-in", async () => {
  await signIn("mia");
  const wrapper = ({ children }: { children: ReactNode }) => (
    <QueryClientProvider client={client}>{children}</QueryClientProvider>
  );
  const readPlans = jest.fn(async () => "plans");
  const { result, unmount } = renderHook(
    () => {
      useQuery({ queryKey: queryKeys.me, queryFn: fetchMe });
      return useQuery({ queryKey: ["plans"], queryFn: readPlans }).data;
    },
    { wrapper },
  );
  await waitFor(() => expect(result.current).toBe("plans"));
  await act(() => endSession(client));
  await waitFor(() => expect(client.getQueryState(queryKeys.me)?.status).toBe("error"));
  expect([result.current, readPlans.mock.calls.length]).toEqual([undefined, 1]);
  await act(() => signIn("sara"));
  await waitFor(() => expect(result.current).toBe("plans"));
  expect(readPlans).toHaveBeenCalledTimes(2);
  unmount();
});

test("if another user is signed in than last time, the cache is cleared except for the new user", async () => {
  await signIn("mia");
  client.setQueryData(["plans"], "mia's");
  const sara = { id: "user-sara", role: "coach" } as const;
  client.setQueryData(queryKeys.me, { data: sara });
  expect(await ensureSessionUserCache(client, sara)).toBe(true);
  expect(client.getQueryData(["plans"])).toBeUndefined();
  expect(client.getQueryData(queryKeys.me)).toEqual({ data: sara });
  expect(await ensureSessionUserCache(client, sara)).toBe(false);
});

test("a user record from before a move doesn't restore the old storage mode", async () => {
  const before = { ...(await signIn("jonas")), dataStorageMode: "local" } as const;
  // The move has ended while `before` waited for the mutex.
  client.setQueryData(queryKeys.me, { ...before, dataStorageMode: "server" });
  await ensureSessionUserCache(client, before);
  expect(isLocalStorageMode()).toBe(false);
});

test("signing out ends the push registration; offline it still takes only seconds", async () => {
  await signIn("mia");
  expect(await enablePushNotifications()).toBe("granted");
  await endSession(client);
  const requests = await platform.control.requests();
  expect(
    requests.filter(({ path }) => /push|sign-out/.test(path)).map(({ method, path }) => `${method} ${path}`),
  ).toEqual(["POST /push/subscribe", "DELETE /push/subscribe", "POST /auth/sign-out"]);

  await signIn("mia");
  await enablePushNotifications();
  await platform.control.fault({ path: "/*", delay: 60_000 });
  jest.useFakeTimers({ doNotFake: ["nextTick", "setImmediate", "queueMicrotask"] });
  const left = jest.fn();
  void endSession(client).then(left);
  await jest.advanceTimersByTimeAsync(9000);
  jest.useRealTimers();
  await waitFor(() => expect(left).toHaveBeenCalled());
  expect(getLocalDataOwner()).toBeNull();
});

test("a persisted cache that can't be deleted doesn't block a sign-out, and isn't restored for others", async () => {
  await signIn("mia");
  const persister = createQueryIdbPersister();
  const { buster } = getQueryPersistOptions(persister);
  await persister.persistClient({ buster, timestamp: 1, clientState: { mutations: [], queries: [] } });
  await saveQueryCache();
  expect(await persister.restoreClient()).toMatchObject({ buster });
  const clear = jest.spyOn(stores, "clear").mockRejectedValueOnce(new Error("disk"));
  await endSession(client);
  expect(clear).toHaveBeenCalled();
  await signIn("sara");
  expect(await persister.restoreClient()).toBeUndefined();
});
