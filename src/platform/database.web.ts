import { openDatabaseAsync } from "expo-sqlite";
import type { Database } from "./database";
import { statementsOn } from "./statements";

const FILE = "korvane.db";

// The browser's file system for SQLite has room for six files, journals included, and serves one tab. So all databases
// of the app share one file, in which their tables have different names. A second tab stores nothing until the first is
// closed.
let opening: Promise<Database> | undefined;

export function openDatabase(_fileName: string): Promise<Database> {
  opening ??= open().catch(async (error) => {
    const retry = () => {
      opening = undefined;
    };
    // Another tab has the file. It may be closed once this one gets the focus; a retry before that could take the file
    // from it while it reloads. Without another tab, a script or wasm may have failed to load: the next statement
    // retries.
    if (await areFilesOpen()) window.addEventListener("focus", retry, { once: true });
    else retry();
    throw error;
  });
  return opening;
}

/** Whether any tab has the files. Its worker holds a lock then: `database-files.ts`. */
async function areFilesOpen(): Promise<boolean> {
  const { held } = await navigator.locks.query();
  return Boolean(held?.some(({ name }) => name === "expo-sqlite"));
}

export async function isDatabasePersistent(): Promise<boolean> {
  await openDatabase(FILE);
  return areFilesOpen();
}

async function open(): Promise<Database> {
  const database = await openDatabaseAsync(FILE);
  // In a browser, writing a database page is slow whatever its size: with the small default, a megabyte blocked later
  // writes for seconds. This applies only to a new file.
  await database.execAsync("PRAGMA page_size = 32768");
  // Closing leaves it open: the other tables of the file are still in use.
  return { ...statementsOn(database), close: async () => undefined };
}
