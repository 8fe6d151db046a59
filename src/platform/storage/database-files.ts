// @ts-expect-error: the package has no types for it
import { AccessHandlePoolVFS as BrowserFiles } from "../../../node_modules/expo-sqlite/web/wa-sqlite/AccessHandlePoolVFS";
// @ts-expect-error: the package has no types for it
import { MemoryVFS } from "../../../node_modules/expo-sqlite/web/wa-sqlite/MemoryVFS";

// The file system of the database in a browser. `metro.config.js` puts it into the worker of expo-sqlite.

/** Enough for a database and its journals. */
const FILES = 6;
/**
 * On a slow disk, the previous page's worker may hold the files for seconds. After a failure, this page's worker can't
 * open them any more.
 */
const LONGEST_WAIT = 15_000;
const PAUSE = 50;

/** Whether another page has the files open. Safari throws an error of its own. */
const areHeld = (error: unknown): boolean =>
  ["NoModificationAllowedError", "InvalidStateError"].includes((error as Error).name);

/** Writes 2 MB to test the quota, which browsers don't report reliably; empty tables take 1 MB. */
function requireRoom(files: typeof BrowserFiles): void {
  const [id, createAndDelete] = [0, 4 | 8];
  files.jOpen("room", id, createAndDelete, new DataView(new ArrayBuffer(4)));
  const failure = files.jWrite(id, new Uint8Array(2 ** 21), 0);
  files.jClose(id);
  if (failure) throw new Error("The browser has no room for the database.");
}

/**
 * Keeps the page out of Firefox's back/forward cache, where it would hold the files open. The lock also tells
 * `isDatabasePersistent` that there are files, so it is granted before the database opens.
 */
const holdLock = (name: string) =>
  new Promise<void>((resolve, reject) => {
    const hold = () => new Promise<void>(() => resolve());
    navigator.locks.request(name, { mode: "shared" }, hold).catch(reject);
  });

export const AccessHandlePoolVFS = {
  async create(name: string, module: unknown): Promise<unknown> {
    for (let waited = 0; ; waited += PAUSE) {
      const files = new BrowserFiles(name, module);
      try {
        await files.isReady();
        // An interrupted first visit leaves too few files, and the pool never adds any by itself.
        await files.addCapacity(FILES - files.getCapacity());
        if (files.getSize() === 0) requireRoom(files);
        await holdLock(name);
        return files;
      } catch (error) {
        // Files that are still being opened would leak.
        await new Promise((resolve) => setTimeout(resolve, PAUSE));
        const isEmpty = files.getSize() === 0;
        await files.close();
        // No files in some private windows or on a full disk: fall back to memory, which lasts as long as the page.
        // Never in place of a stored database, whose records would seem lost.
        if (isEmpty && !areHeld(error)) return MemoryVFS.create(name, module);
        // After a reload the previous page's worker holds them for a moment. `database.web.ts` keeps other tabs out.
        if (waited >= LONGEST_WAIT) throw error;
      }
    }
  },
};
