import { openTable } from "./device-table";
import { noteLoss } from "./lost-data";

/** The one table of device records. Only the owner layer in `records.ts` calls it. */

const table = openTable({
  file: "korvane_local_data.db",
  name: "local_data",
  columns: "collection TEXT NOT NULL, id TEXT NOT NULL, value TEXT NOT NULL, PRIMARY KEY (collection, id)",
  isJson: true,
  owners: "SELECT DISTINCT substr(collection, 1, instr(collection, '/') - 1) AS owner FROM $table",
});

/** Reads a collection, or one record of it. Deletes damaged records, and notes the loss for their owner. */
async function read<Item>(collection: string, key?: string): Promise<[string, Item][]> {
  const rows = await table.all<{ id: string; value: string }>(
    `SELECT id, value FROM local_data WHERE collection = ?${key === undefined ? "" : " AND id = ?"}`,
    key === undefined ? [collection] : [collection, key],
  );
  const spoiled: string[] = [];
  const records = rows.flatMap(({ id, value }): [string, Item][] => {
    try {
      return [[id, JSON.parse(value)]];
    } catch {
      spoiled.push(id);
      return [];
    }
  });
  if (spoiled.length > 0) {
    await deleteThese(collection, spoiled);
    const [owner = "", kind = ""] = collection.split("/");
    noteLoss([owner], kind);
  }
  return records;
}

export async function readRow(collection: string, key: string | null | undefined): Promise<unknown> {
  if (!key) return null;
  const [row] = await read(collection, String(key));
  return row ? row[1] : null;
}

export const writeRow = (collection: string, key: string, record: unknown): Promise<void> =>
  writeRows(collection, [[key, record]]);

// Each statement waits for the disk, and takes a limited number of values.
const AT_ONCE = 100;

/** Writes many records in few statements, so not atomically: a year of them one by one takes many seconds. */
export async function writeRows(collection: string, records: readonly [string, unknown][]): Promise<void> {
  for (let from = 0; from < records.length; from += AT_ONCE) {
    const some = records.slice(from, from + AT_ONCE);
    await table.run(
      `INSERT OR REPLACE INTO local_data (collection, id, value) VALUES ${some.map(() => "(?, ?, ?)").join(", ")}`,
      some.flatMap(([key, record]) => [collection, String(key), JSON.stringify(record)]),
    );
  }
}

export const deleteRow = (collection: string, key: string): Promise<void> => deleteThese(collection, [key]);

export async function deleteThese(collection: string, keys: readonly string[]): Promise<void> {
  for (let from = 0; from < keys.length; from += AT_ONCE) {
    const some = keys.slice(from, from + AT_ONCE);
    await table.run(
      `DELETE FROM local_data WHERE collection = ? AND id IN (${some.map(() => "?").join(", ")})`,
      [collection, ...some.map(String)],
    );
  }
}

/** Every key and record of a collection, in no particular order. */
export const readRows = async <Item>(collection: string): Promise<[string, Item][]> =>
  (await read<Item>(collection)).filter(([, record]) => record);

export async function deleteRows(collection: string): Promise<void> {
  await table.run("DELETE FROM local_data WHERE collection = ?", [collection]);
}

// Ready for use: no screen needs it yet.
/** About how many bytes all records of all owners take: two for each character. */
export async function estimateLocalDataBytes(): Promise<number> {
  const [row] = await table.all<{ bytes: number | null }>(
    "SELECT SUM(length(collection) + length(id) + length(value)) AS bytes FROM local_data",
  );
  return Number(row?.bytes ?? 0) * 2;
}
