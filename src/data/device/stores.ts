import { serially } from "../serially";
import { type DeviceTable, openTable } from "./device-table";
import { decodeKey, decodeValue, encodeKey, encodeValue } from "./store-encoding";

/** A named store on the device: keys to structured values. Made by `createStore`, opened at its first use. */
export class OwnConnectionStorage {
  readonly fileName: string;
  readonly table: string;
  readonly content: DeviceTable;

  constructor(cleanedName: string, owners?: string) {
    this.fileName = `${cleanedName}.db`;
    this.table = `"${cleanedName}"`;
    this.content = openTable({
      file: this.fileName,
      name: cleanedName,
      columns: "key TEXT PRIMARY KEY NOT NULL, value TEXT NOT NULL",
      isJson: true,
      owners,
    });
  }
}

const handles = new Map<string, OwnConnectionStorage>();

/** The store of a full name. Names that differ only in replaced characters are one store. */
export function openKeyValueStore(fullName: string, owners?: string): OwnConnectionStorage {
  const cleaned = fullName.replace(/[^A-Za-z0-9_-]/g, "_");
  const store = handles.get(cleaned) ?? new OwnConnectionStorage(cleaned, owners);
  handles.set(cleaned, store);
  return store;
}

/** `owners` is a query that selects the accounts with data in `$table`, each as `owner`. A cache needs none. */
export const createStore = (databaseName: string, storeName: string, owners?: string): OwnConnectionStorage =>
  openKeyValueStore(`idb-${databaseName}-${storeName}`, owners);

const defaultStore = () => openKeyValueStore("idb-keyval-store-keyval");

interface Item {
  key: string;
  value: string;
}

const read = (store: OwnConnectionStorage, condition = "", values: string[] = []): Promise<Item[]> =>
  store.content.all<Item>(`SELECT key, value FROM ${store.table} ${condition}`, values);

const write = (store: OwnConnectionStorage, sql: string, values: string[] = []): Promise<void> =>
  store.content.run(sql, values);

/** The value under a key; undefined when nothing was ever stored there. */
export async function get<Value = unknown>(key: unknown, store = defaultStore()): Promise<Value | undefined> {
  const [item] = await read(store, "WHERE key = ?", [encodeKey(key)]);
  return item && (decodeValue(item.value) as Value);
}

export async function set(key: unknown, value: unknown, store = defaultStore()): Promise<void> {
  await write(store, `INSERT OR REPLACE INTO ${store.table} (key, value) VALUES (?, ?)`, [
    encodeKey(key),
    encodeValue(value),
  ]);
}

export async function del(key: unknown, store = defaultStore()): Promise<void> {
  await write(store, `DELETE FROM ${store.table} WHERE key = ?`, [encodeKey(key)]);
}

// SQLite takes a limited number of bound values in one statement.
const BOUND_AT_ONCE = 500;

/** The values of several keys, in their order, read in bulk. */
export async function getMany<Value = unknown>(
  keys: unknown[],
  store = defaultStore(),
): Promise<(Value | undefined)[]> {
  const encoded = keys.map(encodeKey);
  const found = new Map<string, string>();
  for (let from = 0; from < encoded.length; from += BOUND_AT_ONCE) {
    const some = encoded.slice(from, from + BOUND_AT_ONCE);
    for (const item of await read(store, `WHERE key IN (${some.map(() => "?").join(", ")})`, some))
      found.set(item.key, item.value);
  }
  return encoded.map((key) => {
    const value = found.get(key);
    return value === undefined ? undefined : (decodeValue(value) as Value);
  });
}

// Ready for use: no screen needs it yet.
/** Writes the pairs one after another; a failure leaves the earlier ones written. */
export async function setMany(pairs: [unknown, unknown][], store = defaultStore()): Promise<void> {
  for (const [key, value] of pairs) await set(key, value, store);
}

/** Writes the pairs atomically. */
export async function setTogether(pairs: [unknown, unknown][], store = defaultStore()): Promise<void> {
  const rows = pairs.map(() => "(?, ?)").join(", ");
  const values = pairs.flatMap(([key, value]) => [encodeKey(key), encodeValue(value)]);
  await write(store, `INSERT OR REPLACE INTO ${store.table} (key, value) VALUES ${rows}`, values);
}

// Ready for use: no screen needs it yet.
export async function delMany(keys: unknown[], store = defaultStore()): Promise<void> {
  for (const key of keys) await del(key, store);
}

/** Removes many keys in few statements, so not atomically. */
export async function delTogether(keys: unknown[], store = defaultStore()): Promise<void> {
  const encoded = keys.map(encodeKey);
  for (let from = 0; from < encoded.length; from += BOUND_AT_ONCE) {
    const some = encoded.slice(from, from + BOUND_AT_ONCE);
    await write(store, `DELETE FROM ${store.table} WHERE key IN (${some.map(() => "?").join(", ")})`, some);
  }
}

/** Read-modify-write of one value, under a mutex for its key. `set` doesn't wait for it, and may be overwritten. */
export function update<Value = unknown>(
  key: unknown,
  change: (value: Value | undefined) => Value,
  store = defaultStore(),
): Promise<void> {
  return serially(`${store.fileName} ${encodeKey(key)}`, async () =>
    set(key, change(await get<Value>(key, store)), store),
  );
}

export async function entries<Key = unknown, Value = unknown>(
  store = defaultStore(),
): Promise<[Key, Value][]> {
  return (await read(store)).map(({ key, value }) => [decodeKey(key) as Key, decodeValue(value) as Value]);
}

export async function keys<Key = unknown>(store = defaultStore()): Promise<Key[]> {
  const items = await store.content.all<{ key: string }>(`SELECT key FROM ${store.table}`);
  return items.map(({ key }) => decodeKey(key) as Key);
}

export async function values<Value = unknown>(store = defaultStore()): Promise<Value[]> {
  return (await entries<unknown, Value>(store)).map(([, value]) => value);
}

export async function clear(store = defaultStore()): Promise<void> {
  await write(store, `DELETE FROM ${store.table}`);
}
