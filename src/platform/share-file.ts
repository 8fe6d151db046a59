import { File, Paths } from "expo-file-system";
import * as Sharing from "expo-sharing";
import { holdUntilReturn } from "./in-use";

/** Writes a text file into the cache and offers it to other apps; answers its address. */
export async function shareTextFile(name: string, text: string, mimeType: string): Promise<string> {
  const file = new File(Paths.cache, name);
  if (file.exists) file.delete();
  file.create();
  file.write(text);
  if (await Sharing.isAvailableAsync()) {
    holdUntilReturn();
    await Sharing.shareAsync(file.uri, { mimeType, dialogTitle: name, UTI: "public.json" });
  }
  return file.uri;
}
