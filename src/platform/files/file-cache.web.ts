import { base64OfBlob } from "./blob-text";
import type { CachedFile } from "./file-cache";

// A page has no files. Pictures are loaded from their URL, and cached by the browser.
export const keepsFiles: boolean = false;

const nothingAt = (address: string): CachedFile => ({
  exists: false,
  uri: address,
  size: 0,
  lastModified: null,
  base64: async () => "",
  delete: () => undefined,
});

export const cachedFileFor = (_directory: string, address: string): CachedFile => nothingAt(address);

/** Fetches a URL for its content; nothing is cached. */
export async function downloadIntoCache(
  _directory: string,
  address: string,
  headers?: Record<string, string>,
): Promise<CachedFile> {
  const response = await fetch(address, { headers });
  if (!response.ok) throw new Error(`Download failed (${response.status})`);
  const content = await response.blob();
  return { ...nothingAt(address), size: content.size, base64: () => base64OfBlob(content) };
}

export const listFiles = (_directory: string): CachedFile[] => [];
export const directorySizeBytes = (_directory: string): number => 0;
export const clearDirectory = (_directory: string): void => undefined;
