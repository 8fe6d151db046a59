import { Directory, File, Paths } from "expo-file-system";
import * as Sharing from "expo-sharing";
import { holdUntilReturn } from "./in-use";
import { writePieces } from "./long-file";
import { randomId } from "./random";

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
 * Writes a text file into the cache and offers it to other apps; answers its address. An app that has been offered one
 * file must not be able to guess where the next will lie, so each has a folder of its own.
 */
export async function shareTextFile(
  name: string,
  text: string | Iterable<string>,
  mimeType: string,
): Promise<string> {
  deleteSharedFiles();
  const folder = new Directory(shared(), randomId("file"));
  const file = new File(folder, name);
  await writePieces(file, typeof text === "string" ? [text] : text);
  if (await Sharing.isAvailableAsync()) {
    holdUntilReturn();
    await Sharing.shareAsync(file.uri, { mimeType, dialogTitle: name, UTI: "public.json" });
  }
  return file.uri;
}
