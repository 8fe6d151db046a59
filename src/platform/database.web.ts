import { openDatabaseAsync } from "expo-sqlite";
import type { Database } from "./database";
import { statementsOn } from "./statements";

const FILE = "korvane.db";

// The browser's file system has room for six files, journals included, and serves one tab. So all databases of
// the app are one file there, whose tables have names of their own; another tab keeps nothing.
let opening: Promise<Database> | undefined;

export function openDatabase(_fileName: string): Promise<Database> {
  opening ??= open().catch(async (error) => {
    // On a bad line its parts may not have loaded: the next statement tries again. Beside another tab that would only take
    // time.
    if (!(await areFilesHeld())) opening = undefined;
    throw error;
  });
  return opening;
}

async function open(): Promise<Database> {
  await filesToBeFree();
  await forgetHalfMadeFiles();
  const database = await openDatabaseAsync(FILE);
  // The browser takes its time over each page that is written, whatever its size: with the usual small ones a saved
  // reading of a megabyte held up the writes behind it for seconds. It holds for a new file only.
  await database.execAsync("PRAGMA page_size = 32768");
  // Closing leaves it open: the other tables of the file are still in use.
  return { ...statementsOn(database), close: async () => undefined };
}

const FOLDER = "expo-sqlite";
const FILES = 6;
const LONGEST_WAIT = 2000;
const PAUSE = 50;

/** After a reload the page before holds the files for a moment. An opening that meets them can't be repeated. */
async function filesToBeFree(): Promise<void> {
  for (let waited = 0; waited < LONGEST_WAIT && (await areFilesHeld()); waited += PAUSE)
    await new Promise((resolve) => setTimeout(resolve, PAUSE));
}

async function areFilesHeld(): Promise<boolean> {
  try {
    const root = await navigator.storage.getDirectory();
    const folder = await root.getDirectoryHandle(FOLDER);
    // Nothing is written: the question alone fails while somebody holds a file.
    for await (const file of folder.values())
      if (file instanceof FileSystemFileHandle) await (await file.createWritable()).abort();
    return false;
  } catch (error) {
    return error instanceof DOMException && error.name === "NoModificationAllowedError";
  }
}

/** A first visit that was broken off leaves too few files for any database, and none would be added. */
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
