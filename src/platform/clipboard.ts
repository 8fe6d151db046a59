import { setStringAsync } from "expo-clipboard";

/** Copies a text to the clipboard; returns whether that worked. */
export async function copyText(text: string | null | undefined): Promise<boolean> {
  try {
    await setStringAsync(text ?? "");
    return true;
  } catch {
    return false;
  }
}
