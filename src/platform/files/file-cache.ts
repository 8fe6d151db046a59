import { Directory, File, Paths } from "expo-file-system";
import { randomId } from "../random";
import { cacheFileName } from "./cache-file-name";

/** A cached file, or the place where it would be. */
export interface CachedFile {
  readonly exists: boolean;
  readonly uri: string;
  readonly size: number;
  /** When it was downloaded. */
  readonly lastModified: number | null;
  base64(): Promise<string>;
  delete(): void;
}

/** Whether files can be cached at all. */
export const keepsFiles: boolean = true;

/** A folder in the app's cache, which the system may empty when the phone runs out of room. */
const cacheDirectory = (name: string): Directory => new Directory(Paths.cache, name);

export const cachedFileFor = (directory: string, address: string): CachedFile =>
  new File(cacheDirectory(directory), cacheFileName(address));

/** Downloads a URL into a folder. An existing copy stays until the new one is complete. */
export async function downloadIntoCache(
  directory: string,
  address: string,
  headers?: Record<string, string>,
): Promise<CachedFile> {
  const folder = cacheDirectory(directory);
  folder.create({ intermediates: true, idempotent: true });
  const name = cacheFileName(address);
  const arriving = new File(folder, `${name}.${randomId("part")}`);
  try {
    await File.downloadFileAsync(address, arriving, { headers });
    const file = new File(folder, name);
    arriving.moveSync(file, { overwrite: true });
    return file;
  } catch (error) {
    if (arriving.exists) arriving.delete();
    throw error;
  }
}

/** The files that lie in a folder itself. */
export function listFiles(directory: string): CachedFile[] {
  const folder = cacheDirectory(directory);
  return folder.exists ? folder.list().filter((entry) => entry instanceof File) : [];
}

export const directorySizeBytes = (directory: string): number => sizeOf(cacheDirectory(directory));

const sizeOf = (folder: Directory): number =>
  folder.exists
    ? folder.list().reduce((sum, entry) => sum + (entry instanceof File ? entry.size || 0 : sizeOf(entry)), 0)
    : 0;

/** Deletes everything in a folder. */
export function clearDirectory(directory: string): void {
  const folder = cacheDirectory(directory);
  if (folder.exists) for (const entry of folder.list()) entry.delete();
}
