import { blobOf } from "./blob-text";
import type { Pieces } from "./long-text";

/** A browser has no share sheet: the file is downloaded. */
export async function shareTextFile(name: string, text: string | Pieces, mimeType: string): Promise<string> {
  const content = await blobOf(typeof text === "string" ? [text] : text);
  const address = URL.createObjectURL(new Blob([content], { type: mimeType }));
  const link = document.createElement("a");
  link.href = address;
  link.download = name;
  link.click();
  setTimeout(() => URL.revokeObjectURL(address), 60_000);
  return address;
}

/** Nothing stays that could be deleted. */
export const deleteSharedFiles = (): void => undefined;
