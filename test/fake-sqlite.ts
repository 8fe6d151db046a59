import { mkdirSync } from "node:fs";
import { join } from "node:path";
import BetterSqlite, { type Database } from "better-sqlite3";

// expo-sqlite for tests: the same statements on a real SQLite, in memory, one database for each file name.
const files = new Map<string, Database>();

/** Set by tests that need real files, which they can corrupt. Each connection is then a separate one. */
let folder: string | null = null;

export function keepDatabasesIn(documents: string): void {
  folder = join(documents, "SQLite");
  mkdirSync(folder, { recursive: true });
}

/** On a full disk every statement fails that would write something. */
export const disk = { isFull: false };

const connections = new Set<Database>();

/** As when the system kills the app. */
export function closeDatabases(): void {
  for (const database of connections) database.close();
  connections.clear();
}

function connectionTo(name: string): Database {
  if (folder) {
    const connection = open(join(folder, name));
    connections.add(connection);
    return connection;
  }
  const file = files.get(name) ?? open(":memory:");
  files.set(name, file);
  return file;
}

/** "Unsafe" means that writes are allowed while a query is being read, as on a phone. */
const open = (path: string): Database => new BetterSqlite(path).unsafeMode();

type Values = unknown[];

/** Rejects as on Android: the message names the call, and then SQLite's error. */
function native<Result>(call: string, work: () => Result): Result {
  try {
    return work();
  } catch (error) {
    throw new Error(
      `Call to function '${call}' has been rejected.\n→ Caused by: ${(error as Error).message}`,
    );
  }
}

const ask = (database: Database, sql: string, values: Values = []) =>
  native("NativeStatement.runAsync", () => {
    const statement = database.prepare(sql);
    if (statement.reader) return statement.all(...values);
    if (disk.isFull) database.exec("SAVEPOINT before");
    // A statement that changes no rows writes nothing, and succeeds.
    const isRefused = statement.run(...values).changes > 0 && disk.isFull;
    if (disk.isFull) database.exec(`${isRefused ? "ROLLBACK TO before; " : ""}RELEASE before`);
    if (isRefused) throw new Error("Error code \r: database or disk is full");
    return [];
  });

/** As on the phone a query takes two calls, one for its first row and one for the rest. Writes may come in between. */
async function readInTwoCalls(database: Database, sql: string, values: Values = []): Promise<unknown[]> {
  const rows = native("NativeStatement.runAsync", () => database.prepare(sql).iterate(...values));
  const first = native("NativeStatement.runAsync", () => rows.next());
  if (first.done) return [];
  await Promise.resolve();
  return [first.value, ...native("NativeStatement.getAllAsync", () => [...rows])];
}

const close = (database: Database) => {
  if (connections.delete(database)) database.close();
};

const callsOn = (database: Database) => ({
  execSync: (sql: string) => void native("NativeDatabase.execSync", () => database.exec(sql)),
  runSync: (sql: string, values?: Values) => void ask(database, sql, values),
  getAllSync: (sql: string, values?: Values) => ask(database, sql, values),
  closeSync: () => close(database),
});

export const openDatabaseSync = (name: string) => callsOn(connectionTo(name));

export async function openDatabaseAsync(name: string) {
  const database = connectionTo(name);
  const { execSync, runSync, closeSync } = callsOn(database);
  return {
    execAsync: async (sql: string) => execSync(sql),
    runAsync: async (sql: string, values?: Values) => runSync(sql, values),
    getAllAsync: (sql: string, values?: Values) => readInTwoCalls(database, sql, values),
    closeAsync: async () => closeSync(),
  };
}

/** Empties every database, as on a new phone. */
export function forgetDatabases(): void {
  for (const file of files.values()) {
    const tables = file.prepare("SELECT name FROM sqlite_master WHERE type = 'table'").all() as {
      name: string;
    }[];
    for (const { name } of tables) file.exec(`DELETE FROM "${name}"`);
  }
}
