import type { Page } from "playwright-core";
import { until } from "./until";

/** The key under which the app stores who is signed in. */
export const USER = '["users","me"]';

/** Whether a file of the browser's SQLite contains all of these texts. */
async function areInDatabase(texts: string[]): Promise<boolean> {
  const root = await navigator.storage.getDirectory();
  const folder = await root.getDirectoryHandle("expo-sqlite");
  for await (const file of folder.values()) {
    const content = file instanceof FileSystemFileHandle ? await (await file.getFile()).text() : "";
    if (texts.every((text) => content.includes(text))) return true;
  }
  return false;
}

/**
 * Resolves when the app's database contains all of these keys, such as those of queries. A busy machine needs seconds
 * just to open the database. Until then, and while a file is being written, reading fails.
 */
export const isStored = (page: Page, ...keys: string[]): Promise<void> =>
  until(() => page.evaluate(areInDatabase, keys).catch(() => false), `${keys} isn't stored`, { seconds: 30 });
