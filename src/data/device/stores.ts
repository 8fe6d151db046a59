import { type Database, openDatabase } from "@/platform/database";
import { serially } from "@/platform/serially";
import { decodeKey, decodeValue, encodeKey, encodeValue } from "./store-encoding";

/** A named store on the device: keys to structured values. Made by `createStore`, opened at its first use. */
export class OwnConnectionStorage {
  readonly fileName: string;
  readonly table: string;
  private database: Promise<Database> | undefined;

  constructor(cleanedName: string) {
    this.fileName = `${cleanedName}.db`;
    this.table = `"${cleanedName}"`;
  }

  /** The one connection. A failed opening is forgotten, so that the next operation tries again. */
  connection(): Promise<Database> {
    if (!this.database) {
      const opening = this.open();
      this.database = opening;
      opening.catch(() => {
        if (this.database === opening) this.database = undefined;
      });
    }
    return this.database;
  }

  private async open(): Promise<Database> {
    const database = await openDatabase(this.fileName);
    await database.exec(
      `CREATE TABLE IF NOT EXISTS ${this.table} (key TEXT PRIMARY KEY NOT NULL, value TEXT NOT NULL)`,
    );
    return database;
  }
}

const handles = new Map<string, OwnConnectionStorage>();

/** The store of a full name. Names that differ only in replaced characters are one store. */
export function openKeyValueStore(fullName: string): OwnConnectionStorage {
  const cleaned = fullName.replace(/[^A-Za-z0-9_-]/g, "_");
  const store = handles.get(cleaned) ?? new OwnConnectionStorage(cleaned);
  handles.set(cleaned, store);
  return store;
}

export const createStore = (databaseName: string, storeName: string): OwnConnectionStorage =>
  openKeyValueStore(`idb-${databaseName}-${storeName}`);

const defaultStore = () => openKeyValueStore("idb-keyval-store-keyval");

interface Item {
  key: string;
  value: string;
}

async function read(store: OwnConnectionStorage, condition = "", values: string[] = []): Promise<Item[]> {
  const database = await store.connection();
  return database.all<Item>(`SELECT key, value FROM ${store.table} ${condition}`, values);
}

async function write(store: OwnConnectionStorage, sql: string, values: string[] = []): Promise<void> {
  const database = await store.connection();
  await database.run(sql, values);
}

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

/** Writes the pairs one after another; a failure leaves the earlier ones written. */
export async function setMany(pairs: [unknown, unknown][], store = defaultStore()): Promise<void> {
  for (const [key, value] of pairs) await set(key, value, store);
}

/** Writes the pairs in one step: either all of them stand afterwards, or none. */
export async function setTogether(pairs: [unknown, unknown][], store = defaultStore()): Promise<void> {
  const rows = pairs.map(() => "(?, ?)").join(", ");
  const values = pairs.flatMap(([key, value]) => [encodeKey(key), encodeValue(value)]);
  await write(store, `INSERT OR REPLACE INTO ${store.table} (key, value) VALUES ${rows}`, values);
}

export async function delMany(keys: unknown[], store = defaultStore()): Promise<void> {
  for (const key of keys) await del(key, store);
}

/** Removes many keys in bulk. */
export async function delTogether(keys: unknown[], store = defaultStore()): Promise<void> {
  const encoded = keys.map(encodeKey);
  for (let from = 0; from < encoded.length; from += BOUND_AT_ONCE) {
    const some = encoded.slice(from, from + BOUND_AT_ONCE);
    await write(store, `DELETE FROM ${store.table} WHERE key IN (${some.map(() => "?").join(", ")})`, some);
  }
}

/** Reads a value, changes it and writes it back; updates of one key wait for each other. */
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
  const database = await store.connection();
  const items = await database.all<{ key: string }>(`SELECT key FROM ${store.table}`);
  return items.map(({ key }) => decodeKey(key) as Key);
}

export async function values<Value = unknown>(store = defaultStore()): Promise<Value[]> {
  return (await entries<unknown, Value>(store)).map(([, value]) => value);
}

export async function clear(store = defaultStore()): Promise<void> {
  await write(store, `DELETE FROM ${store.table}`);
}
