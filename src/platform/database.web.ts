import { openDatabaseAsync } from "expo-sqlite";
import type { Database } from "./database";
import { statementsOn } from "./statements";

const FILE = "korvane.db";

// The browser's file system for SQLite has room for six files, journals included, and serves one tab. So all databases
// of the app share one file, in which their tables have different names. A second tab stores nothing.
let opening: Promise<Database> | undefined;

export function openDatabase(_fileName: string): Promise<Database> {
  opening ??= open().catch(async (error) => {
    // On a bad connection, parts of SQLite may not have loaded, so the next statement retries. Beside another tab that
    // would only take time.
    if (!(await areFilesHeld())) opening = undefined;
    throw error;
  });
  return opening;
}

async function open(): Promise<Database> {
  await filesToBeFree();
  await forgetHalfMadeFiles();
  const database = await openDatabaseAsync(FILE);
  // In a browser, writing a database page is slow whatever its size: with the small default, a megabyte blocked later
  // writes for seconds. This applies only to a new file.
  await database.execAsync("PRAGMA page_size = 32768");
  // Closing leaves it open: the other tables of the file are still in use.
  return { ...statementsOn(database), close: async () => undefined };
}

const FOLDER = "expo-sqlite";
const FILES = 6;
const LONGEST_WAIT = 2000;
const PAUSE = 50;

/**
 * After a reload, the former page still holds the files for a moment. An attempt to open SQLite would fail then, and
 * couldn't be retried.
 */
async function filesToBeFree(): Promise<void> {
  for (let waited = 0; waited < LONGEST_WAIT && (await areFilesHeld()); waited += PAUSE)
    await new Promise((resolve) => setTimeout(resolve, PAUSE));
}

async function areFilesHeld(): Promise<boolean> {
  try {
    const root = await navigator.storage.getDirectory();
    const folder = await root.getDirectoryHandle(FOLDER);
    // Writes nothing: `createWritable` fails while somebody holds the file.
    for await (const file of folder.values())
      if (file instanceof FileSystemFileHandle) await (await file.createWritable()).abort();
    return false;
  } catch (error) {
    return error instanceof DOMException && error.name === "NoModificationAllowedError";
  }
}

/** An interrupted first visit leaves too few files for a database, and SQLite would never add the others. */
async function forgetHalfMadeFiles(): Promise<void> {
  try {
    const root = await navigator.storage.getDirectory();
    const folder = await root.getDirectoryHandle(FOLDER);
    let files = 0;
    for await (const _name of folder.keys()) files += 1;
    if (files < FILES) await root.removeEntry(FOLDER, { recursive: true });
  } catch {
    // There is no folder yet, or another tab is just making it.
  }
}
