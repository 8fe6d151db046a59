import BetterSqlite, { type Database } from "better-sqlite3";

// expo-sqlite for tests: the same statements on a real SQLite, in memory, one database for each file name.
const files = new Map<string, Database>();

export function openDatabaseAsync(name: string) {
  const file = files.get(name) ?? new BetterSqlite(":memory:");
  files.set(name, file);
  return Promise.resolve({
    execAsync: async (sql: string) => void file.exec(sql),
    runAsync: async (sql: string, values: unknown[] = []) => file.prepare(sql).run(...values),
    getAllAsync: async (sql: string, values: unknown[] = []) => file.prepare(sql).all(...values),
    closeAsync: async () => undefined,
  });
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

const items = new Map<string, string>();

/** The synchronous store beside the databases. */
export const keyValueStore = {
  getItemSync: (key: string) => items.get(key) ?? null,
  setItemSync: (key: string, value: string) => void items.set(key, String(value)),
  removeItemSync: (key: string) => items.delete(key),
  getAllKeysSync: () => [...items.keys()],
  clearSync: () => items.clear(),
};
