import type { Page } from "playwright-core";
import { until } from "./until";

/** The key under which the app stores who is signed in. */
export const USER = '["users","me"]';

/** Whether a file of the browser's SQLite contains the text. */
async function isInDatabase(text: string): Promise<boolean> {
  const root = await navigator.storage.getDirectory();
  const folder = await root.getDirectoryHandle("expo-sqlite");
  for await (const file of folder.values())
    if (file instanceof FileSystemFileHandle && (await (await file.getFile()).text()).includes(text))
      return true;
  return false;
}

/**
 * Resolves when the app's database contains a key, such as that of a query. A busy machine needs seconds just to open
 * the database. Until then, and while a file is being written, reading fails.
 */
export const isStored = (page: Page, key: string): Promise<void> =>
  until(() => page.evaluate(isInDatabase, key).catch(() => false), `${key} isn't stored`, { seconds: 30 });
