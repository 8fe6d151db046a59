import { isDatabasePersistent, openDatabase } from "@/platform/storage/database";
import { noteBeginningHere } from "./data-origin";
import {
  clearAllCollections,
  getRecord,
  listRecords,
  putRecord,
  putRecords,
  setLocalDataOwner,
} from "./records";
import { rememberStorageMode } from "./storage-mode";

jest.mock("@/platform/storage/database", () => ({
  ...jest.requireActual("@/platform/storage/database"),
  isDatabasePersistent: jest.fn(async () => true),
}));

const unowned = async (id: string, value: object) => {
  await setLocalDataOwner(null);
  const database = await openDatabase("korvane_local_data.db");
  await database.run("INSERT OR REPLACE INTO local_data (collection, id, value) VALUES ('routine', ?, ?)", [
    id,
    JSON.stringify(value),
  ]);
};

beforeEach(async () => {
  for (const owner of ["ann", "ben"]) {
    await setLocalDataOwner(owner);
    await clearAllCollections();
  }
  await setLocalDataOwner(null);
});

test("each account finds only its own records, and none without an account", async () => {
  await setLocalDataOwner("ann");
  const record = { id: "1", weight: 70 };
  expect(await putRecord("measurement", "1", record)).toBe(record);
  expect(await setLocalDataOwner("ben")).toBe(true);
  expect(await getRecord("measurement", "1")).toBeNull();
  expect(await setLocalDataOwner(null)).toBe(true);
  expect(await listRecords("measurement")).toEqual([]);
  await expect(putRecord("measurement", "2", {})).rejects.toThrow("No account is signed in on this device");
  await setLocalDataOwner("ann");
  expect(await listRecords("measurement")).toEqual([record]);
});

test("a browser that has no files can't become the only place of a client's data", async () => {
  await setLocalDataOwner("ann");
  jest.mocked(isDatabasePersistent).mockResolvedValue(false);
  await expect(noteBeginningHere()).rejects.toThrow(/^This browser window can’t keep your data/);
  await putRecord("measurement", "1", { id: "1" });
  rememberStorageMode("local");
  await expect(putRecord("measurement", "2", { id: "2" })).rejects.toThrow();
  // A move to the server ends with such writes.
  await putRecords("measurement", []);
  expect(await listRecords("measurement")).toEqual([{ id: "1" }]);
  rememberStorageMode("server");
  jest.mocked(isDatabasePersistent).mockResolvedValue(true);
});

test("a record that is replaced during a read of its collection is listed once", async () => {
  await setLocalDataOwner("ann");
  for (const id of ["1", "2", "3"]) await putRecord("measurement", id, { id, weight: 70 });
  const [records] = await Promise.all([
    listRecords("measurement"),
    putRecord("measurement", "1", { id: "1", weight: 71 }),
  ]);
  expect(records.map(({ id }) => id)).toEqual(["1", "2", "3"]);
  expect(await getRecord("measurement", "1")).toEqual({ id: "1", weight: 71 });
});

test("records saved without an owner go to the account named in them, or to the first that signs in", async () => {
  await unowned("mine", { id: "mine", clientId: "ben" });
  await unowned("anyone's", { id: "anyone's" });
  await setLocalDataOwner("ann");
  expect(await listRecords("routine")).toEqual([{ id: "anyone's", createdById: "ann" }]);
  await setLocalDataOwner("ben");
  expect(await listRecords("routine")).toEqual([{ id: "mine", clientId: "ben", createdById: "ben" }]);
});
