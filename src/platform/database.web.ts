import { openDatabaseAsync } from "expo-sqlite";
import type { Database } from "./database";

const FILE = "korvane.db";

// The browser's file system has room for six files, journals included, and serves one tab. So all databases of
// the app are one file there, whose tables have names of their own; another tab works in memory.
let opening: Promise<Database> | undefined;

export function openDatabase(_fileName: string): Promise<Database> {
  opening ??= open();
  return opening;
}

async function open(): Promise<Database> {
  const database = await openDatabaseAsync(FILE).catch(() => openDatabaseAsync(":memory:"));
  return {
    exec: (sql) => database.execAsync(sql),
    run: async (sql, values = []) => void (await database.runAsync(sql, values)),
    all: (sql, values = []) => database.getAllAsync(sql, values),
  };
}
