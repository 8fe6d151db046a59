import { DEMO_PASSWORD as password } from "../../../dev-platform/demo/accounts";
import { runningPlatform } from "../../../test/running-platform";
import { authClient } from "../server/auth-client";
import { users } from "../server/endpoints/users";
import { RequestError } from "../server/request-error";
import { noteDataHolder, noteOrigin, readOrigin } from "./data-origin";
import { switchServerDataToDevice } from "./move-to-phone";
import { switchDeviceDataToServer } from "./move-to-server";
import { clearPendingPhotoBlobs } from "./pending-photos";
import { clearAllCollections, getRecord, listRecords, putRecord, setLocalDataOwner } from "./records";
import { isLocalStorageMode, rememberStorageMode } from "./storage-mode";
import { isMoveRequired, readStorageMove } from "./storage-move";
import { followStorageMode, readServerUser } from "./user-storage-mode";

const platform = runningPlatform();
const owner = "user-mia";

beforeEach(async () => {
  await platform.control.reset();
  await authClient.signIn.username({ username: "mia", password });
  await setLocalDataOwner(owner);
  await clearAllCollections();
  await clearPendingPhotoBlobs();
  noteDataHolder(owner, false);
  rememberStorageMode("server");
});
afterEach(() => jest.restoreAllMocks());

const hear = async () => {
  const reply = await readServerUser(() => users.me());
  const user = (reply as { data?: object }).data ?? reply;
  await followStorageMode(user as never);
  return user as { dataStorageMode?: string };
};
const ownRows = async (table: string) =>
  (await platform.control.records(table)).filter(
    (row) => Object(row).clientId === owner || Object(row).userId === owner,
  ).length;

test("after a change from the phone to the server, this phone no longer counts as the data's origin", async () => {
  await noteOrigin(owner, "whole");
  await hear();
  await users.storageMode({ mode: "local" });
  await hear();
  expect(await readOrigin(owner)).toBe("elsewhere");
});

test("after a move that brought no data, this phone doesn't replace the server's copy", async () => {
  const ask = users.storageMode;
  const before = await ownRows("days");
  const asked = jest.spyOn(users, "storageMode").mockImplementation(async (...args) => {
    const reply = await ask(...args);
    return args[0].mode === "local" ? { data: { payload: null } } : reply;
  });
  await switchServerDataToDevice();
  asked.mockRestore();
  expect(await listRecords("dailyLog")).toEqual([]);
  await switchDeviceDataToServer();
  expect(await ownRows("days")).toBe(before);
});

test("if the server refuses the records of a move, its mode is rolled back", async () => {
  await switchServerDataToDevice();
  await noteOrigin(owner, "partial");
  const send = users.storageMode;
  jest.spyOn(users, "storageMode").mockImplementation(async (...args) => {
    if ("payload" in args[0]) throw new RequestError("Too large", { status: 413 });
    return send(...args);
  });
  await expect(switchDeviceDataToServer()).rejects.toThrow("Too large");
  const user = await hear();
  expect([
    user.dataStorageMode,
    isMoveRequired(user as never),
    readStorageMove(),
    isLocalStorageMode(),
  ]).toEqual(["local", false, null, true]);
});

test("records that an older version has imported from another account's backup get new ids in a move", async () => {
  const [workout] = (await platform.control.records("workouts")).filter(
    (row) => Object(row).clientId !== owner,
  ) as unknown as { id: string; clientId: string }[];
  if (!workout) throw new Error("Nobody else has a workout");
  await switchServerDataToDevice();
  await putRecord("workoutLog", workout.id, workout);
  const before = (await listRecords("workoutLog")).length;
  await switchDeviceDataToServer();
  expect(await ownRows("workouts")).toBe(before);
  expect(await getRecord("workoutLog", workout.id)).toBeNull();
  expect((await platform.control.records("workouts")).find(({ id }) => id === workout.id)).toMatchObject({
    clientId: workout.clientId,
  });
});
