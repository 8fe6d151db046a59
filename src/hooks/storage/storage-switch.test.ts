import { QueryClient } from "@tanstack/react-query";
import { act, renderHook, waitFor } from "@testing-library/react-native";
import { requireLocalDataOwner } from "@/data/device/data-owner";
import type { LocalExportFile } from "@/data/device/export-file";
import { switchServerDataToDevice } from "@/data/device/move-to-phone";
import { switchDeviceDataToServer } from "@/data/device/move-to-server";
import { enqueueOutbox, outboxCount, withOutboxLock } from "@/data/device/outbox";
import { clearPendingPhotoBlobs } from "@/data/device/pending-photos";
import { PROGRAM_PUSH_EVENT } from "@/data/device/programs/mirror";
import { pushOfflineProgramChanges } from "@/data/device/programs/push";
import * as records from "@/data/device/records";
import { clearAllCollections, setLocalDataOwner } from "@/data/device/records";
import { isLocalStorageMode, rememberStorageMode } from "@/data/device/storage-mode";
import { isMoveRequired, readStorageMove } from "@/data/device/storage-move";
import { readFollowedProgram } from "@/data/device/training-choices";
import { followStorageMode, readServerUser } from "@/data/device/user-storage-mode";
import { authClient } from "@/data/server/auth-client";
import { programs } from "@/data/server/endpoints/programs";
import { routines } from "@/data/server/endpoints/routines";
import { users } from "@/data/server/endpoints/users";
import { queryKeys } from "@/data/server/query-keys";
import { toIsoDate } from "@/domain/dates";
import type { CurrentUser } from "@/domain/records";
import { asArray, type Reply, unwrap } from "@/domain/replies";
import type { Program } from "@/domain/training/records";
import { ownProgramOf } from "@/domain/training/training-poster";
import { onAppEvent } from "@/platform/events";
import * as signals from "@/platform/lifecycle/device-signals";
import { setNoticePresenter } from "@/platform/notice";
import { mutateWithOutbox } from "@/sync/mutate-with-outbox";
import { getDailyLog } from "@/sync/on-device/days";
import { listMeasurements } from "@/sync/on-device/measurements";
import * as device from "@/sync/on-device/programs";
import { listWorkoutLogs } from "@/sync/on-device/workout-logs";
import { connectOutbox, flushOutbox, hideWaitingEntries } from "@/sync/sending/sender";
import { DEMO_PASSWORD as password } from "../../../dev-platform/demo/accounts";
import { runningPlatform } from "../../../test/running-platform";
import { withCache } from "../../../test/with-cache";
import { useDailyLog } from "../day/daily-logs";
import { photoRepository, usePendingProgressPhotos } from "../day/photos";
import { loadDeviceProgress } from "../day/progress-data";
import { clearUserSessionCache, ensureSessionUserCache } from "../session";
import { followProgram } from "../training/followed-program";
import { programRepository } from "../training/program-repository";
import { resumeStorageMove, switchStorageMode } from "./storage-switch";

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

test("a workout whose response got lost before another device took the data over isn't duplicated", async () => {
  connectOutbox(withCache().client);
  const follow = async () => followStorageMode(unwrap(await readServerUser(() => users.me())));
  await follow();
  const workouts = async () =>
    (await platform.control.records("workouts")).filter((log) => Object(log).name === "Attic").length;
  await platform.control.fault({ method: "POST", path: "/workout-logs", drop: "response" });
  await mutateWithOutbox("workoutLogs.create", { name: "Attic", workoutDate: "2020-01-03T10:00:00.000Z" });
  // On a busy machine the request is sent later.
  await waitFor(async () => expect(await outboxCount()).toBe(1));
  await platform.control.clearFaults();

  const taken = unwrap(await users.storageMode({ mode: "local" }));
  await follow();
  await flushOutbox({ force: true });
  expect([isLocalStorageMode(), await outboxCount()]).toEqual([true, 1]);

  await users.storageMode({ mode: "server", payload: taken?.payload as LocalExportFile });
  await follow();
  jest.spyOn(Date, "now").mockReturnValue(Date.now() + 61_000);
  await flushOutbox();
  jest.mocked(Date.now).mockRestore();
  expect([isLocalStorageMode(), await outboxCount(), await workouts()]).toEqual([false, 0, 1]);
});

test("a meal logged while a move to the phone is interrupted is there after the move", async () => {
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

test("Progress shows the weights while a move to the phone is interrupted", async () => {
  const put = jest.spyOn(records, "putRecords").mockRejectedValueOnce(new Error("Closed"));
  await expect(switchServerDataToDevice()).rejects.toThrow("Closed");
  put.mockRestore();
  expect((await loadDeviceProgress()).measurements).not.toEqual([]);
});

test("photos already downloaded by an interrupted move show as this phone's own, and can be deleted", async () => {
  await clearPendingPhotoBlobs();
  const { client, wrapper } = withCache();
  const { result } = renderHook(() => usePendingProgressPhotos(), { wrapper });
  await waitFor(() => expect(result.current.data).toEqual([]));
  await platform.control.fault({ method: "GET", path: "/programs", drop: "request" });
  await act(() => expect(switchStorageMode("local", client)).rejects.toThrow());
  expect([isLocalStorageMode(), readStorageMove()?.isReceived]).toEqual([true, true]);
  await waitFor(() =>
    expect(result.current.data).toContainEqual(expect.objectContaining({ localOnly: true })),
  );
  // A page opened earlier still has the server's photo.
  await expect(photoRepository.deletePhoto({ id: "front" })).rejects.toThrow("moved");
});

test.each(["local", "server"] as const)(
  "a queued move (%s) is aborted silently if another account signs in, whose data stay where they are",
  async (mode) => {
    const told = jest.fn();
    setNoticePresenter({ success: told, error: told, warning: told });
    const { client } = withCache();
    if (mode === "server") await switchServerDataToDevice();
    let letQueueGoOn = () => {};
    const queue = withOutboxLock(() => new Promise<void>((goOn) => (letQueueGoOn = goOn)));
    const moves = [switchStorageMode(mode, client), switchStorageMode(mode, client)];
    const outcomes = Promise.allSettled(moves);

    await authClient.signOut();
    await authClient.signIn.username({ username: "noah", password });
    const next = unwrap(await users.me());
    await setLocalDataOwner(next?.id);
    rememberStorageMode("server");
    client.setQueryData(queryKeys.me, next);
    letQueueGoOn();
    await queue;
    expect((await outcomes).map(({ status }) => status)).toEqual(["rejected", "rejected"]);
    const me = unwrap(await readServerUser(() => users.me()));
    await followStorageMode(me);
    expect([me?.dataStorageMode, isLocalStorageMode(), me && isMoveRequired(me), readStorageMove()]).toEqual([
      next?.dataStorageMode,
      false,
      false,
      null,
    ]);
    expect([told.mock.calls, client.getQueryData(queryKeys.me)]).toEqual([[], next]);
  },
);

test.each([
  ["the newest", null],
  ["the one that the client has switched to", "local-program-1"],
])("Train goes on with %s after a move to the server", async (_, chosen) => {
  await switchServerDataToDevice();
  // Otherwise their upload would continue after the test.
  await clearPendingPhotoBlobs();
  const owner = requireLocalDataOwner();
  const trained = async (list: Promise<Reply<Program[]>>) => {
    const programs = asArray(await list);
    const followed = JSON.parse(readFollowedProgram() ?? "null");
    return { programs, title: ownProgramOf(programs, owner, followed)?.title };
  };
  // Created in this order, and stored in another.
  for (const [at, place] of [2, 1, 0].entries()) {
    const id = `local-program-${place}`;
    const made = { createdById: owner, createdAt: new Date(Date.now() + at).toISOString(), local: true };
    await records.putRecord("program", id, { ...made, id, title: `Made as ${at + 1}` });
    const day = { ...made, id: `local-routine-${place}`, name: "Day", programId: id, exercises: [] };
    await records.putRecord("routine", day.id, day);
  }
  const before = await trained(device.listPrograms());
  const amongIds = before.programs.map(({ id }) => id);
  if (chosen) followProgram({ programId: chosen, amongIds });
  expect((await trained(device.listPrograms())).title).toBe(chosen ? "Made as 2" : "Made as 3");

  await switchStorageMode("server", withCache().client);
  expect((await trained(programs.list({ limit: 200 }))).title).toBe(chosen ? "Made as 2" : "Made as 3");
});

test("a payload beside the field `data` of the response is imported, too", async () => {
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

test("after a new sign-in during an interrupted move, days show as loading until they are imported", async () => {
  await platform.control.fault({ method: "PATCH", path: "/users/me/storage-mode", drop: "response" });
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

test("a queue pass and a resumed move to the phone don't deadlock", async () => {
  await platform.control.fault({ method: "PATCH", path: "/users/me/storage-mode", drop: "response" });
  await expect(switchServerDataToDevice()).rejects.toThrow();
  await platform.control.clearFaults();
  // The session has expired, and the user signs in again.
  const me = unwrap(await users.me());
  await followStorageMode(me);
  const { client, wrapper } = withCache();
  client.setQueryData(queryKeys.me, me);
  connectOutbox(client);
  const date = toIsoDate(new Date());
  const { result } = renderHook(() => useDailyLog({ date }), { wrapper });
  const body = { supplementId: "zinc", takenAt: new Date().toISOString() };
  await enqueueOutbox({ type: "nutrition.logSupplement", body });
  await act(() => Promise.all([flushOutbox(), resumeStorageMove(client)]));
  expect([await outboxCount(), readStorageMove()]).toEqual([0, null]);
  await waitFor(() => expect(unwrap(result.current.data)?.mealLogs).toHaveLength(1));
});

/** A move to the server that is interrupted before its photos. */
const breakOff = async () => {
  await platform.control.fault({ method: "GET", path: "/measurements", status: 500 });
  await expect(switchDeviceDataToServer()).rejects.toThrow();
  await platform.control.clearFaults();
};

describe("while a move to the server is interrupted before its photos", () => {
  beforeEach(() => switchServerDataToDevice());
  const signedIn = async () => unwrap(await readServerUser(() => users.me()));

  test("after a new sign-in the mode is the server's, and an edit made during the move isn't lost", async () => {
    const { data: workout } = await device.createRoutine({ name: "Cellar" });
    const send = users.storageMode;
    jest.spyOn(users, "storageMode").mockImplementationOnce(async (...move) => {
      await device.updateRoutine(workout.id, { name: "Attic" });
      return send(...move);
    });
    await breakOff();
    const { client } = withCache();
    await clearUserSessionCache(client);
    await ensureSessionUserCache(client, await signedIn());
    expect([isLocalStorageMode(), readStorageMove()?.to]).toEqual([false, "server"]);

    await clearPendingPhotoBlobs();
    await resumeStorageMove(client);
    const names = asArray(await routines.list({ limit: 200 })).map(({ name }) => name);
    expect([names.includes("Cellar"), names.includes("Attic")]).toEqual([false, true]);
  });

  test("a workout created here can be opened, and its edits are uploaded", async () => {
    const { data: workout } = await device.createRoutine({ name: "Cellar" });
    await breakOff();
    expect(unwrap(await programRepository.getRoutine(workout.id))).toMatchObject({ name: "Cellar" });
    await programRepository.saveRoutine(workout.id, { name: "Attic" });
    await clearPendingPhotoBlobs();
    await resumeStorageMove(withCache().client);
    expect(unwrap(await programRepository.getRoutine(workout.id))).toMatchObject({ name: "Attic" });
    const names = asArray(await routines.list({ limit: 200 })).map(({ name }) => name);
    expect([names.includes("Cellar"), names.includes("Attic")]).toEqual([false, true]);
  });

  test("the owner is asked about the photos if the server refuses the rest", async () => {
    await breakOff();
    await platform.control.fault({ method: "PATCH", path: "/users/me/storage-mode", status: 403 });
    await expect(switchDeviceDataToServer()).rejects.toThrow();
    const me = await signedIn();
    await followStorageMode(me);
    expect(me && isMoveRequired(me)).toBe(true);
    await platform.control.clearFaults();
    await clearPendingPhotoBlobs();
  });
});

test("edits of a day made during its move to the server are pushed right after it, without a duplicate", async () => {
  const { client } = withCache();
  const { id = "" } = unwrap(await programs.create({ title: "Cellar" })) ?? {};
  const { id: day = "" } = unwrap(await programs.addRoutine(id, { name: "Push" })) ?? {};
  await switchStorageMode("local", client);
  await clearPendingPhotoBlobs();
  const send = users.storageMode;
  jest.spyOn(users, "storageMode").mockImplementationOnce(async (...move) => {
    await programRepository.saveRoutine(day, { name: "Legs" });
    return send(...move);
  });
  // The records have just arrived.
  jest.spyOn(records, "writeOriginMark").mockImplementationOnce(async () => {
    expect(isLocalStorageMode()).toBe(false);
    await programRepository.saveRoutine(day, { description: "Slowly" });
  });
  const pushes: unknown[] = [];
  const end = onAppEvent(PROGRAM_PUSH_EVENT, () => pushes.push(readStorageMove()));
  await switchStorageMode("server", client);
  end();
  expect(pushes).toEqual([null]);
  await pushOfflineProgramChanges();
  const { routines: days } = unwrap(await programs.get(id)) ?? {};
  expect(days).toMatchObject([{ name: "Legs", description: "Slowly" }]);
  expect(days).toHaveLength(1);
});

test("programs can be shared while a move to the server is interrupted", async () => {
  const { id: cellar = "" } = unwrap(await programs.create({ title: "Cellar" })) ?? {};
  await switchServerDataToDevice();
  const { id: attic = "" } = unwrap(await programRepository.createProgram({ title: "Attic" })) ?? {};
  await breakOff();
  for (const id of [cellar, attic]) await programRepository.shareProgram(id, "public");
  const visibilities = [unwrap(await programRepository.getProgram(attic))?.visibility];
  for (const { title, visibility } of asArray(await programs.list({ mine: true })))
    if (title === "Cellar" || title === "Attic") visibilities.push(visibility);
  expect(visibilities).toEqual(["public", "public", "public"]);
});

test("exercises added to a day during and between two tries of a move all arrive once", async () => {
  const { id = "" } = unwrap(await programs.create({ title: "Cellar" })) ?? {};
  const { id: day = "" } = unwrap(await programs.addRoutine(id, { name: "Push" })) ?? {};
  await switchServerDataToDevice();
  const add = (exerciseId: string) =>
    programRepository.addExercisesToRoutine(day, { exerciseIds: [exerciseId] });
  // The records have just arrived.
  jest.spyOn(records, "writeOriginMark").mockImplementationOnce(async () => void (await add("lunge")));
  await breakOff();
  await add("squat");
  const ask = users.me;
  jest.spyOn(users, "me").mockImplementationOnce(async (...options) => {
    await add("deadlift");
    return ask(...options);
  });
  await clearPendingPhotoBlobs();
  await resumeStorageMove(withCache().client);
  const { routines: days } = unwrap(await programs.get(id)) ?? {};
  const added = [{ exerciseId: "lunge" }, { exerciseId: "squat" }, { exerciseId: "deadlift" }];
  expect(days).toMatchObject([{ name: "Push", exercises: added }]);
});

test("writes queued on a device stay there if another takes the data over, and are merged later", async () => {
  const { client } = withCache();
  connectOutbox(client);
  client.setQueryData(queryKeys.me, await users.me());
  const online = jest.spyOn(signals, "isDeviceOnline").mockReturnValue(false);
  await mutateWithOutbox("workoutLogs.create", { name: "Cellar", workoutDate: "2020-01-02T10:00:00.000Z" });
  const cellars = async () =>
    (await platform.control.records("workouts")).filter((log) => Object(log).name === "Cellar").length;
  const all = async () => (await platform.control.records("workouts")).length;
  const before = await all();
  // The phone moves the data to itself, and then the tablet is online again.
  const taken = unwrap(await users.storageMode({ mode: "local" }));
  online.mockReturnValue(true);
  await flushOutbox();
  expect([await outboxCount(), await cellars(), isLocalStorageMode()]).toEqual([0, 0, true]);
  expect(unwrap(await listWorkoutLogs())).toMatchObject([{ name: "Cellar" }]);
  expect(unwrap(client.getQueryData<Reply<CurrentUser>>(queryKeys.me))?.dataStorageMode).toBe("local");

  await users.storageMode({ mode: "server", payload: taken?.payload as LocalExportFile });
  const me = unwrap(await readServerUser(() => users.me()));
  await followStorageMode(me);
  expect(me && isMoveRequired(me)).toBe(true);
  await switchDeviceDataToServer();
  expect([await cellars(), await all()]).toEqual([1, before + 1]);
});
