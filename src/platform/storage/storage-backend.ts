import { openDatabaseSync, type SQLiteDatabase } from "expo-sqlite";
import { subscribeToVisibility } from "../lifecycle/visibility";
import { finishRepair, isCorrupted, repairTable } from "./repair-table";
import type { SmallStorage } from "./small-storage";
import { creation, type Table } from "./table";

/** The table of `expo-sqlite/kv-store`, with which earlier versions wrote the values. */
const TABLE: Table = {
  file: "ExpoSQLiteStorage",
  name: "storage",
  columns: "key TEXT PRIMARY KEY NOT NULL, value TEXT",
  isJson: false,
};

let database: SQLiteDatabase | undefined;
/** Caches all values: they are read with every request and written at every keystroke. */
let cached: Map<string, string> | undefined;
/** The keys whose values aren't written to the file yet. */
const unwritten = new Set<string>();
let isWatching = false;

function open(): SQLiteDatabase {
  finishRepair(TABLE.file);
  const opened = openDatabaseSync(TABLE.file, { useNewConnection: true });
  try {
    // Writes don't wait for the disk at every keystroke, and still survive if the app is killed. Only a crash of the
    // phone itself may lose the last ones. Deleted data are overwritten.
    opened.execSync("PRAGMA synchronous = NORMAL; PRAGMA secure_delete = ON; PRAGMA journal_mode = WAL");
  } catch {
    // On a full disk the file's settings stay as they were; a damaged file fails again when it is read.
  }
  return opened;
}

const connection = (): SQLiteDatabase => {
  database ??= open();
  return database;
};

function repair(): void {
  const damaged = database;
  database = undefined;
  try {
    damaged?.closeSync();
  } catch {
    // It is about to be replaced.
  }
  repairTable(TABLE);
}

function readAll(): Map<string, string> {
  connection().execSync(creation(TABLE));
  const rows = connection().getAllSync<{ key: string; value: string | null }>(
    "SELECT key, value FROM storage",
  );
  return new Map(rows.flatMap(({ key, value }) => (value === null ? [] : [[key, value]])));
}

function values(): Map<string, string> {
  if (cached) return cached;
  try {
    cached = readAll();
  } catch (error) {
    if (!isCorrupted(error)) throw error;
    repair();
    cached = readAll();
  }
  return cached;
}

/**
 * Writes each pending value separately, as one may fit on the disk where a longer one doesn't. Returns the last error.
 */
function writePending(): unknown {
  let failure: unknown;
  for (const key of unwritten)
    try {
      const value = values().get(key);
      if (value === undefined) connection().runSync("DELETE FROM storage WHERE key = ?", [key]);
      else connection().runSync("INSERT OR REPLACE INTO storage (key, value) VALUES (?, ?)", [key, value]);
      unwritten.delete(key);
    } catch (error) {
      failure = error;
    }
  return failure;
}

/** Retries failed writes. Otherwise, an owner whose sign-out wasn't written would be back after a restart. */
function tryAgainWhenHidden(): void {
  if (isWatching) return;
  isWatching = true;
  subscribeToVisibility((visibility) => {
    if (visibility === "hidden") writePending();
  });
}

/** Throws if the value can't be written. It still holds for this run, and is written later if possible. */
function write(key: string): void {
  unwritten.add(key);
  let failure = writePending();
  if (isCorrupted(failure)) {
    repair();
    for (const known of values().keys()) unwritten.add(known);
    failure = writePending();
  }
  if (unwritten.size > 0) tryAgainWhenHidden();
  if (unwritten.has(key)) throw failure;
}

export const deviceBackend: SmallStorage = {
  getItem: (key) => values().get(key) ?? null,
  setItem: (key, value) => {
    if (values().get(key) === value && !unwritten.has(key)) return;
    values().set(key, value);
    write(key);
  },
  removeItem: (key) => {
    if (values().delete(key) || unwritten.has(key)) write(key);
  },
  keys: () => [...values().keys()],
};

const run = new Map<string, string>();

export const runBackend: SmallStorage = {
  getItem: (key) => run.get(key) ?? null,
  setItem: (key, value) => void run.set(key, value),
  removeItem: (key) => void run.delete(key),
  keys: () => [...run.keys()],
};
