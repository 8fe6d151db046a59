import { closeSync, openSync, statSync, writeSync } from "node:fs";
import { join } from "node:path";

// Real database files, some of whose pages are damaged.

// Survives `jest.resetModules`, as files survive a restart of the app.
const mockKept = new Map<string, unknown>();
const mockOfPhone = (name: string) => {
  if (!mockKept.has(name)) mockKept.set(name, jest.requireActual(`../../../test/${name}`));
  return mockKept.get(name);
};
jest.mock("expo-sqlite", () => mockOfPhone("fake-sqlite"));
jest.mock("expo-file-system", () => mockOfPhone("fake-file-system"));
const { keepDatabasesIn, closeDatabases } = mockOfPhone(
  "fake-sqlite",
) as typeof import("../../../test/fake-sqlite");
const { File, Paths } = mockOfPhone("fake-file-system") as typeof import("../../../test/fake-file-system");
keepDatabasesIn(Paths.document.path);

const load = () => ({
  ...(require("./records") as typeof import("./records")),
  ...(require("./data-owner") as typeof import("./data-owner")),
  ...(require("./outbox") as typeof import("./outbox")),
  ...(require("./lost-data") as typeof import("./lost-data")),
  ...(require("@/platform/storage/device-storage") as typeof import("@/platform/storage/device-storage")),
});
let app = load();

function restart(): void {
  closeDatabases();
  jest.resetModules();
  app = load();
}

const PAGE = 4096;

/** Closes the app and damages some pages of a file, each given by its relative position, from 0 to 1. */
function spoil(name: string, places: number[]): void {
  closeDatabases();
  const path = join(Paths.document.path, "SQLite", name);
  const pages = Math.floor(statSync(path).size / PAGE);
  const file = openSync(path, "r+");
  for (const place of places)
    writeSync(file, Buffer.alloc(PAGE, 0x5a), 0, PAGE, Math.floor(pages * place) * PAGE);
  closeSync(file);
  restart();
}

const filesLeft = () => Paths.document.list().flatMap((folder) => ("list" in folder ? folder.list() : []));
const isLeftOver = ({ name }: { name: string }) => /\.(new|whole)/.test(name);

const record = (id: number) => ({ id: `${id}`, note: "x".repeat(700) });
const RECORDS = 600;

beforeEach(() => {
  closeDatabases();
  for (const file of filesLeft()) file.delete();
  restart();
});

async function fillRecords(): Promise<void> {
  for (const owner of ["noah", "mia"]) {
    await app.setLocalDataOwner(owner);
    const records = Array.from({ length: RECORDS }, (_, id) => [`${id}`, record(id)] as [string, unknown]);
    await app.putRecords("workoutLog", records);
  }
}

test.each([
  ["", false],
  [", even if the app is closed while the repaired file replaces the old one", true],
])("of a damaged file, all readable records are kept%s", async (_, isKilled) => {
  await fillRecords();
  spoil("korvane_local_data.db", [0.2, 0.5, 0.7]);
  if (isKilled) {
    File.isKilledWhileMoving = true;
    await expect(app.listRecords("workoutLog")).rejects.toThrow("The app was closed");
    File.isKilledWhileMoving = false;
    restart();
  }
  const found = await app.listRecords("workoutLog");
  expect(found.length).toBeGreaterThan(RECORDS - 20);
  await app.putRecord("dailyLog", "2026-05-01", { waterLiters: 0.25 });
  expect(await app.getRecord("dailyLog", "2026-05-01")).toEqual({ waterLiters: 0.25 });
  expect(filesLeft().filter(isLeftOver)).toEqual([]);
  expect(["noah", "mia", "mia", "zoe"].map(app.consumeLossNotice)).toEqual([true, true, false, false]);
});

test("if the queue is damaged, its owner is told, and other accounts can log", async () => {
  await app.setLocalDataOwner("noah");
  const meal = (id: number) => ({ type: "nutrition.log", body: { id, note: "x".repeat(700) } }) as const;
  await app.enqueueTogether(Array.from({ length: 200 }, (_, id) => meal(id)));
  await app.rememberSyncedServerId("entry", "server-id");
  spoil("idb-korvane-offline-outbox-v1.db", [0.5]);
  await app.setLocalDataOwner("mia");
  expect(await app.outboxCount()).toBe(0);
  await app.enqueueOutbox({ type: "nutrition.log", body: { foodId: "water" } });
  restart();
  expect([await app.outboxCount(), await app.syncedServerIdFor("entry")]).toEqual([1, "server-id"]);
  expect(["mia", "noah"].map(app.consumeLossNotice)).toEqual([false, true]);
});

test("if the small storage is damaged, the readable values are kept, and so is the signed-in account", async () => {
  for (let id = 0; id < 300; id++) app.writeDeviceItem(`korvane.draft.${id}`, "x".repeat(300));
  await app.setLocalDataOwner("mia");
  spoil("ExpoSQLiteStorage", [0.3, 0.6]);
  expect(app.getLocalDataOwner()).toBe("mia");
  expect(app.deviceStorage.keys().length).toBeGreaterThan(260);
  expect(app.writeDeviceItem("korvane.draft.1", "new")).toBe(true);
  restart();
  expect([app.getLocalDataOwner(), app.readDeviceItem("korvane.draft.1")]).toEqual(["mia", "new"]);
  expect(filesLeft().filter(isLeftOver)).toEqual([]);
});

test("a file that isn't a database any more is replaced by an empty one", async () => {
  await fillRecords();
  spoil("korvane_local_data.db", [0]);
  expect(await app.listRecords("workoutLog")).toEqual([]);
  expect(["mia", "noah"].map(app.consumeLossNotice)).toEqual([true, false]);
});
