import { File, Paths } from "expo-file-system";
import { openDatabaseSync } from "expo-sqlite";
import { creation, type Mended, type Table } from "./table";

const quoted = (name: string) => `"${name}"`;

/** SQLite often says so only when it comes upon the spoiled page, long after the opening. */
export const isDamaged = (error: unknown): boolean => /malformed|not a database/.test(String(error));

const place = (file: string, ending = ""): File => new File(Paths.document, "SQLite", file + ending);
const wholeOf = (file: string): File => place(file, ".whole");

function remove(file: File): void {
  if (file.exists) file.delete();
}

/**
 * Puts a mended file in the place of the old one. The old one is gone for a moment, and the app may be closed just then:
 * so each opening comes here first. Its journals go before it, or SQLite would play them into the new file.
 */
export function finishMending(file: string): void {
  const whole = wholeOf(file);
  if (!whole.exists) return;
  for (const ending of ["-journal", "-wal", "-shm"]) remove(place(file, ending));
  whole.moveSync(place(file), { overwrite: true });
}

/**
 * Moves all that can still be read of a damaged table into a new file, whose place the next opening gives it. To be
 * called while no connection to the file is open. What became of it is told before the old file can go.
 */
export function mendTable(table: Table, tell?: (mended: Mended) => void): void {
  const unfinished = `${table.file}.new`;
  for (const ending of ["", "-journal"]) remove(place(unfinished, ending));
  const database = openDatabaseSync(unfinished, { useNewConnection: true });
  try {
    // Nobody reads it before it is whole, so only its end waits for the disk.
    database.execSync(`PRAGMA journal_mode = MEMORY; PRAGMA synchronous = OFF; ${creation(table)}`);
    const mended = moveReadable(table, (sql) => database.getAllSync(sql));
    database.execSync("PRAGMA synchronous = FULL; PRAGMA user_version = 1");
    tell?.(mended);
  } catch (error) {
    database.closeSync();
    remove(place(unfinished));
    throw error;
  }
  database.closeSync();
  place(unfinished).moveSync(wholeOf(table.file));
}

type Ask = <Row>(sql: string) => Row[];

/** More than enough for some spoiled pages; a file of which nothing is left has to end, too. */
const TRIES = 4000;
const HIGHEST_ROW = 2 ** 31;

function moveReadable({ file, name, isJson, owners }: Table, all: Ask): Mended {
  /** What a spoiled page makes of a statement is null. A full disk is no reason to leave anything out. */
  const tried = <Row>(sql: string): Row[] | null => {
    try {
      return all<Row>(sql);
    } catch (error) {
      // The list of tables may be what is spoiled.
      if (isDamaged(error) || /no such (table|index)/.test(String(error))) return null;
      throw error;
    }
  };
  const path = decodeURIComponent(place(file).uri.replace(/^file:\/\//, ""));
  if (!tried(`ATTACH '${path.replace(/'/g, "''")}' AS old`)) return { isWhole: false, owners: null };
  const old = `old.${quoted(name)}`;

  // The index of the primary key lies on pages of its own, and knows which rows there were.
  const known = tried<{ id: number }>(
    `SELECT rowid AS id FROM ${old} INDEXED BY ${quoted(`sqlite_autoindex_${name}_1`)}`,
  )?.map(({ id }) => id);
  known?.sort((a, b) => a - b);
  const rowAt = (position: number) => (known ? known[position] : position + 1);
  const ranges: [from: number, to: number][] = [[0, (known?.length ?? HIGHEST_ROW) - 1]];
  let isWhole = known !== undefined;
  // Halves stand behind what waits already, so the large pieces come first.
  for (const [at, [from, to]] of ranges.entries()) {
    if (to < from || at === TRIES) break;
    const rows = `rowid BETWEEN ${rowAt(from)} AND ${rowAt(to)}`;
    const isMoved = tried(
      `INSERT OR IGNORE INTO main.${quoted(name)} SELECT * FROM ${old} WHERE ${rows}${isJson ? " AND json_valid(value)" : ""}`,
    );
    if (isMoved) continue;
    isWhole = false;
    const middle = Math.floor((from + to) / 2);
    if (from < to) ranges.push([from, middle], [middle + 1, to]);
  }
  const [moved] = all<{ count: number }>(`SELECT count(*) AS count FROM main.${quoted(name)}`);
  const ownersIn = (of: string) =>
    owners ? tried<{ owner: string | null }>(owners.replaceAll("$table", of)) : null;
  const [before, after] = [ownersIn(old), ownersIn(`main.${quoted(name)}`)];
  const found = [...(before ?? []), ...(after ?? [])].flatMap(({ owner }) => owner || []);
  return {
    isWhole: isWhole && moved?.count === known?.length,
    owners: before || found.length > 0 ? [...new Set(found)] : null,
  };
}
