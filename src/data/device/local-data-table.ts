import { type Database, openDatabase } from "@/platform/database";

/** The one table of device records. Only the owner layer in `records.ts` calls it. */

const FILE = "korvane_local_data.db";
const CREATE =
  "CREATE TABLE IF NOT EXISTS local_data (collection TEXT NOT NULL, id TEXT NOT NULL, value TEXT NOT NULL, PRIMARY KEY (collection, id))";

let opening: Promise<Database> | undefined;

function connection(): Promise<Database> {
  if (!opening) {
    const mine = open();
    opening = mine;
    mine.catch(() => {
      if (opening === mine) opening = undefined;
    });
  }
  return opening;
}

async function open(): Promise<Database> {
  const database = await openDatabase(FILE);
  await database.exec(CREATE);
  return database;
}

export async function readRow(collection: string, key: string | null | undefined): Promise<unknown> {
  if (!key) return null;
  const database = await connection();
  const [row] = await database.all<{ value: string }>(
    "SELECT value FROM local_data WHERE collection = ? AND id = ? LIMIT 1",
    [collection, String(key)],
  );
  return row ? JSON.parse(row.value) : null;
}

export const writeRow = (collection: string, key: string, record: unknown): Promise<void> =>
  writeRows(collection, [[key, record]]);

// Each statement waits for the disk, and takes a limited number of values.
const AT_ONCE = 100;

/** Writes many records in few statements: a year of them one by one takes many seconds. */
export async function writeRows(collection: string, records: readonly [string, unknown][]): Promise<void> {
  const database = await connection();
  for (let from = 0; from < records.length; from += AT_ONCE) {
    const some = records.slice(from, from + AT_ONCE);
    await database.run(
      `INSERT OR REPLACE INTO local_data (collection, id, value) VALUES ${some.map(() => "(?, ?, ?)").join(", ")}`,
      some.flatMap(([key, record]) => [collection, String(key), JSON.stringify(record)]),
    );
  }
}

export const deleteRow = (collection: string, key: string): Promise<void> => deleteThese(collection, [key]);

export async function deleteThese(collection: string, keys: readonly string[]): Promise<void> {
  const database = await connection();
  for (let from = 0; from < keys.length; from += AT_ONCE) {
    const some = keys.slice(from, from + AT_ONCE);
    await database.run(
      `DELETE FROM local_data WHERE collection = ? AND id IN (${some.map(() => "?").join(", ")})`,
      [collection, ...some.map(String)],
    );
  }
}

/** Every key and record of a collection, in no particular order. */
export async function readRows<Item>(collection: string): Promise<[string, Item][]> {
  const database = await connection();
  const rows = await database.all<{ id: string; value: string }>(
    "SELECT id, value FROM local_data WHERE collection = ?",
    [collection],
  );
  return rows.flatMap(({ id, value }) => {
    const record = JSON.parse(value) as Item;
    return record ? [[id, record] as [string, Item]] : [];
  });
}

export async function deleteRows(collection: string): Promise<void> {
  const database = await connection();
  await database.run("DELETE FROM local_data WHERE collection = ?", [collection]);
}

/** About how many bytes all records of all owners take: two for each character. */
export async function estimateLocalDataBytes(): Promise<number> {
  const database = await connection();
  const [row] = await database.all<{ bytes: number | null }>(
    "SELECT SUM(length(collection) + length(id) + length(value)) AS bytes FROM local_data",
  );
  return Number(row?.bytes ?? 0) * 2;
}
