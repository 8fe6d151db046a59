import { getDocumentAsync } from "expo-document-picker";
import { File } from "expo-file-system";
import { blockRestartUntilReturn } from "../lifecycle/restart-block";
import { readLongFile } from "./long-file";

/** Lets the person choose a text file of one of these types; null when they choose none. */
export async function pickTextFile(types: string[]): Promise<{ read: () => Promise<string> } | null> {
  blockRestartUntilReturn();
  const { assets } = await getDocumentAsync({ type: types, copyToCacheDirectory: true });
  const [picked] = assets ?? [];
  if (!picked) return null;
  const copy = new File(picked.uri);
  return { read: () => readLongFile(copy).finally(() => copy.delete()) };
}
