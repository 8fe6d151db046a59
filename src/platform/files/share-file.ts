import { Directory, File, Paths } from "expo-file-system";
import * as Sharing from "expo-sharing";
import { blockRestartUntilReturn } from "../lifecycle/restart-block";
import { randomId } from "../random";
import { writePieces } from "./long-file";
import type { Pieces } from "./long-text";

const shared = () => new Directory(Paths.cache, "shared");

/** Deletes what was shared before. Until then an app that was offered a file may still be reading it. */
export function deleteSharedFiles(): void {
  try {
    const folder = shared();
    if (folder.exists) folder.delete();
  } catch {
    // The next occasion tries again.
  }
}

/**
 * Writes a text file into the cache and offers it to other apps; returns its URI. Each file has a random folder, so
 * that an app that has received one can't guess where the next will be.
 */
export async function shareTextFile(name: string, text: string | Pieces, mimeType: string): Promise<string> {
  deleteSharedFiles();
  const folder = new Directory(shared(), randomId("file"));
  const file = new File(folder, name);
  try {
    await writePieces(file, typeof text === "string" ? [text] : text);
  } catch (error) {
    // On a full phone, the part that was written would take the last room.
    deleteSharedFiles();
    throw error;
  }
  if (await Sharing.isAvailableAsync()) {
    blockRestartUntilReturn();
    await Sharing.shareAsync(file.uri, { mimeType, dialogTitle: name, UTI: "public.json" });
  }
  return file.uri;
}
