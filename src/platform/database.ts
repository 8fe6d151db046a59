import { openDatabaseAsync, type SQLiteBindValue } from "expo-sqlite";
import { finishMending } from "./mend-table";

/** The few things that the app asks of a database of its own. */
export interface Database {
  exec(sql: string): Promise<void>;
  run(sql: string, values?: SQLiteBindValue[]): Promise<void>;
  all<Row>(sql: string, values?: SQLiteBindValue[]): Promise<Row[]>;
  close(): Promise<void>;
}

/** Opens a database file over a connection that nobody else shares. */
export async function openDatabase(fileName: string): Promise<Database> {
  finishMending(fileName);
  const database = await openDatabaseAsync(fileName, { useNewConnection: true });
  // What is deleted is overwritten, and can't be read from the file any more.
  await database.execAsync("PRAGMA secure_delete = ON");
  return {
    exec: (sql) => database.execAsync(sql),
    run: async (sql, values = []) => void (await database.runAsync(sql, values)),
    all: (sql, values = []) => database.getAllAsync(sql, values),
    close: () => database.closeAsync(),
  };
}
