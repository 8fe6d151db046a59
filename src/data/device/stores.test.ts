import { clear, createStore, del, entries, get, getMany, keys, set, update, values } from "./stores";

const store = createStore("korvane-test", "v1");
beforeEach(() => clear(store));

test("keys keep their type, dates come back as dates, absent differs from missing", async () => {
  const at = new Date("2026-05-01T10:00:00.000Z");
  await set(5, "number", store);
  await set("5", { at, list: [at, 1] }, store);
  await set(["a", 1], undefined, store);
  expect(new Set(await keys(store))).toEqual(new Set([5, "5", ["a", 1]]));
  expect(await get("5", store)).toEqual({ at, list: [at, 1] });
  expect(await get(["a", 1], store)).toBeNull();
  expect(await get("never", store)).toBeUndefined();
  expect(await getMany(["never", 5], store)).toEqual([undefined, "number"]);
  await del(5, store);
  expect(await entries(store)).toHaveLength(2);
});

test("concurrent updates of one key lose nothing", async () => {
  const add = (item: number) => update<number[]>("list", (list = []) => [...list, item], store);
  await Promise.all([add(1), add(2), add(3)]);
  expect(await get("list", store)).toEqual([1, 2, 3]);
});

test("a value that is replaced or deleted during a read is neither duplicated nor missing", async () => {
  const names = ["Monday", "Tuesday", "Wednesday"];
  const sorted = (all: unknown[]) => all.sort();
  for (const name of names) await set(name, name, store);
  const reading = values(store);
  const writing = set("Monday", "Rest", store);
  // On a phone, statements run in parallel, and later ones must not overtake the write.
  const after = Promise.all([values(store), keys(store), del("Tuesday", store), values(store)]);
  await writing;
  expect(sorted(await reading)).toEqual(names);
  const [replaced, all, , left] = await after;
  expect(sorted(replaced)).toEqual(["Rest", "Tuesday", "Wednesday"]);
  expect(sorted(all)).toEqual(names);
  expect(sorted(left)).toEqual(["Rest", "Wednesday"]);
});

test("names that differ only in replaced characters are one store", () => {
  expect(createStore("a b", "v1")).toBe(createStore("a_b", "v1"));
  expect(createStore("korvane-offline-outbox", "v1").fileName).toBe("idb-korvane-offline-outbox-v1.db");
});
