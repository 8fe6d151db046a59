import { setStringAsync } from "expo-clipboard";

/** Puts a text on the clipboard. The answer says whether that worked. */
export async function copyText(text: string | null | undefined): Promise<boolean> {
  try {
    await setStringAsync(text ?? "");
    return true;
  } catch {
    return false;
  }
}
