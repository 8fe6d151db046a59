import { getDocumentAsync } from "expo-document-picker";
import { blockRestartUntilReturn } from "../lifecycle/restart-block";
import { TextFile } from "./text-file";

/** Lets the person choose a text file of one of these types; null when they choose none. */
export async function pickTextFile(types: string[]): Promise<{ open: () => Promise<TextFile> } | null> {
  blockRestartUntilReturn();
  // The picker would copy the file on Android's main thread, and with a long one the app would count as not responding.
  const { assets } = await getDocumentAsync({ type: types, copyToCacheDirectory: false });
  const [picked] = assets ?? [];
  return picked ? { open: () => TextFile.copyOf(picked.uri) } : null;
}
