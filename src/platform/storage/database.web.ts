import { openDatabaseAsync } from "expo-sqlite";
import type { Database } from "./database";
import { OtherTabError } from "./other-tab-error";
import { statementsOn } from "./statements";

const FILE = "korvane.db";
/** After a reload, the previous page has the file for a moment. */
const WAIT_MS = 2000;
/** So does a tab that is being closed. Short, because reads in a second tab wait, too. */
const RETRY_WAIT_MS = 200;

interface Opened {
  database: Database;
  isPersistent: boolean;
}

// The browser's file system for SQLite has room for six files, journals included, and serves one tab. So all databases
// of the app share one file, in which their tables have different names. A second tab stores nothing until the first is
// closed.
let opening: Promise<Opened> | undefined;
let isInOtherTab = false;

async function connect(): Promise<Opened> {
  // Without the focus, a retry could take the file from the other tab while that one reloads.
  if (isInOtherTab && !document.hasFocus()) throw new OtherTabError();
  opening ??= openInOneTab().catch((error) => {
    // Its script or wasm may have failed to load, or the other tab may be closed: the next statement retries.
    opening = undefined;
    throw error;
  });
  return opening;
}

export const openDatabase = async (_fileName: string): Promise<Database> => (await connect()).database;

export const isDatabasePersistent = async (): Promise<boolean> => (await connect()).isPersistent;

/**
 * A mutex between tabs, held until this one is closed: a worker that fails to open files in use can't open them later.
 * In memory, each tab has a database of its own.
 */
async function openInOneTab(): Promise<Opened> {
  // Without https, browsers have neither locks nor files.
  if (!navigator.locks) return open();
  const signal = AbortSignal.timeout(isInOtherTab ? RETRY_WAIT_MS : WAIT_MS);
  return new Promise((resolve, reject) => {
    const hold = async () => {
      isInOtherTab = false;
      const opened = await open();
      resolve(opened);
      if (opened.isPersistent) await new Promise(() => undefined);
    };
    navigator.locks.request(FILE, { signal }, hold).catch((error) => {
      isInOtherTab = error.name === "TimeoutError";
      reject(isInOtherTab ? new OtherTabError() : error);
    });
  });
}

async function open(): Promise<Opened> {
  const database = await openDatabaseAsync(FILE);
  // In a browser, writing a database page is slow whatever its size: with the small default, a megabyte blocked later
  // writes for seconds. This applies only to a new file.
  await database.execAsync("PRAGMA page_size = 32768");
  // The worker holds a lock while it has files: `database-files.ts`.
  const locks = await navigator.locks?.query();
  return {
    // Closing leaves it open: the other tables of the file are still in use.
    database: { ...statementsOn(database), close: async () => undefined },
    isPersistent: Boolean(locks?.held?.some(({ name }) => name === "expo-sqlite")),
  };
}
