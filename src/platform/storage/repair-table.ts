import { File, Paths } from "expo-file-system";
import { openDatabaseSync } from "expo-sqlite";
import { creation, type RepairResult, type Table } from "./table";

const quoted = (name: string) => `"${name}"`;

/** SQLite often notices damage only when it reads the damaged page, long after opening the file. */
export const isCorrupted = (error: unknown): boolean => /malformed|not a database/.test(String(error));

export const databaseFile = (file: string, ending = ""): File =>
  new File(Paths.document, "SQLite", file + ending);
const repairedCopyOf = (file: string): File => databaseFile(file, ".whole");

function remove(file: File): void {
  if (file.exists) file.delete();
}

/**
 * Replaces a damaged file by its repaired copy. That isn't atomic and may have been interrupted, so it is called before
 * each opening. The old journals are deleted first, or SQLite would apply them to the new file.
 */
export function finishRepair(file: string): void {
  const repaired = repairedCopyOf(file);
  if (!repaired.exists) return;
  for (const ending of ["-journal", "-wal", "-shm"]) remove(databaseFile(file, ending));
  repaired.moveSync(databaseFile(file), { overwrite: true });
}

/**
 * Copies everything that can still be read of a damaged table into a new file, which replaces the old one at the next
 * opening. No connection to the file may be open. The result is reported before the old file can be deleted.
 */
export function repairTable(table: Table, tell?: (result: RepairResult) => void): void {
  const unfinished = `${table.file}.new`;
  for (const ending of ["", "-journal"]) remove(databaseFile(unfinished, ending));
  const database = openDatabaseSync(unfinished, { useNewConnection: true });
  try {
    // The file isn't used before it is complete, so only its end waits for the disk.
    database.execSync(
      `PRAGMA auto_vacuum = FULL; PRAGMA journal_mode = MEMORY; PRAGMA synchronous = OFF; ${creation(table)}`,
    );
    const result = copyReadable(table, (sql) => database.getAllSync(sql));
    database.execSync("PRAGMA synchronous = FULL; PRAGMA user_version = 1");
    tell?.(result);
  } catch (error) {
    database.closeSync();
    remove(databaseFile(unfinished));
    throw error;
  }
  database.closeSync();
  databaseFile(unfinished).moveSync(repairedCopyOf(table.file));
}

type Ask = <Row>(sql: string) => Row[];

/** More than enough for some damaged pages, but a limit for files of which nothing is left. */
const TRIES = 4000;
const HIGHEST_ROW = 2 ** 31;

function copyReadable({ file, name, isJson, owners }: Table, all: Ask): RepairResult {
  /**
   * Null if the statement fails because of the damage. A full disk throws, as nothing may be left out because of it.
   */
  const rowsOrNull = <Row>(sql: string): Row[] | null => {
    try {
      return all<Row>(sql);
    } catch (error) {
      // The damaged page may contain the list of tables.
      if (isCorrupted(error) || /no such (table|index)/.test(String(error))) return null;
      throw error;
    }
  };
  const path = decodeURIComponent(databaseFile(file).uri.replace(/^file:\/\//, ""));
  if (!rowsOrNull(`ATTACH '${path.replace(/'/g, "''")}' AS old`)) return { isWhole: false, owners: null };
  const old = `old.${quoted(name)}`;

  // The index of the primary key lies on pages of its own, and knows which rows there were.
  const known = rowsOrNull<{ id: number }>(
    `SELECT rowid AS id FROM ${old} INDEXED BY ${quoted(`sqlite_autoindex_${name}_1`)}`,
  )?.map(({ id }) => id);
  known?.sort((a, b) => a - b);
  const rowAt = (position: number) => (known ? known[position] : position + 1);
  const ranges: [from: number, to: number][] = [[0, (known?.length ?? HIGHEST_ROW) - 1]];
  let isWhole = known !== undefined;
  // The halves of a failed range are appended, so that large ranges are copied first.
  for (const [at, [from, to]] of ranges.entries()) {
    if (to < from || at === TRIES) break;
    const rows = `rowid BETWEEN ${rowAt(from)} AND ${rowAt(to)}`;
    const isCopied = rowsOrNull(
      `INSERT OR IGNORE INTO main.${quoted(name)} SELECT * FROM ${old} WHERE ${rows}${isJson ? " AND json_valid(value)" : ""}`,
    );
    if (isCopied) continue;
    isWhole = false;
    const middle = Math.floor((from + to) / 2);
    if (from < to) ranges.push([from, middle], [middle + 1, to]);
  }
  const [copied] = all<{ count: number }>(`SELECT count(*) AS count FROM main.${quoted(name)}`);
  const ownersIn = (of: string) =>
    owners ? rowsOrNull<{ owner: string | null }>(owners.replaceAll("$table", of)) : null;
  const [before, after] = [ownersIn(old), ownersIn(`main.${quoted(name)}`)];
  const found = [...(before ?? []), ...(after ?? [])].flatMap(({ owner }) => owner || []);
  return {
    isWhole: isWhole && copied?.count === known?.length,
    owners: before || found.length > 0 ? [...new Set(found)] : null,
  };
}
