import { now } from "@/platform/clock";
import {
  cachedFileFor,
  clearDirectory,
  directorySizeBytes,
  downloadIntoCache,
  keepsFiles,
  listFiles,
} from "@/platform/files/file-cache";
import { forgetShownPicture, forgetShownPictures } from "@/platform/pictures/shown-pictures";
import { absoluteApiUrl } from "@/platform/server-origin";

const FOLDER = "korvane-media";
const FRESH_MS = 7 * 24 * 60 * 60 * 1000;
const FILES_KEPT = 320;
const DOWNLOADS_AT_ONCE = 4;

const downloads = new Map<string, Promise<boolean>>();
const waiting: (() => void)[] = [];
let running = 0;
// Counts how often the folder was cleared: a download that began before must not fill it again.
let clearings = 0;

/** Whether a URL can be cached: only those of the server and the web. */
export function isCacheableMediaUrl(url: unknown): url is string {
  return typeof url === "string" && /^(https?:\/\/|\/)/.test(url.trim());
}

/** The absolute URL of a picture or video, which the server may give relative to itself. */
export const resolveMediaUrl = <Url extends string | null | undefined>(url: Url): Url | string =>
  url?.startsWith("/") ? absoluteApiUrl(url) : url;

/** Caches a file; returns whether there is a copy less than a week old. */
export async function cacheMediaUrl(url: unknown): Promise<boolean> {
  if (!keepsFiles || !isCacheableMediaUrl(url)) return false;
  const address = resolveMediaUrl(url);
  const known = downloads.get(address);
  if (known) return known;
  if (isFresh(address)) return true;
  const asked = clearings;
  const download = inFreeSlot(() => keepCopy(address, asked)).finally(() => downloads.delete(address));
  downloads.set(address, download);
  return download;
}

function isFresh(address: string): boolean {
  const file = cachedFileFor(FOLDER, address);
  return file.exists && now() - (file.lastModified ?? 0) < FRESH_MS;
}

async function inFreeSlot<Result>(job: () => Promise<Result>): Promise<Result> {
  if (running < DOWNLOADS_AT_ONCE) running += 1;
  else await new Promise<void>((go) => waiting.push(go));
  try {
    return await job();
  } finally {
    // The next queued download takes over the slot.
    const next = waiting.shift();
    if (next) next();
    else running -= 1;
  }
}

async function keepCopy(address: string, asked: number): Promise<boolean> {
  if (asked !== clearings) return false;
  try {
    const file = await downloadIntoCache(FOLDER, address);
    if (asked !== clearings) {
      file.delete();
      return false;
    }
    prune();
    return true;
  } catch {
    return false;
  }
}

function prune(): void {
  const files = listFiles(FOLDER);
  if (files.length <= FILES_KEPT) return;
  const oldestFirst = files
    .map((file) => ({ file, savedAt: file.lastModified ?? 0 }))
    .sort((a, b) => a.savedAt - b.savedAt);
  for (const { file } of oldestFirst.slice(0, files.length - FILES_KEPT)) file.delete();
}

/** Caches all these files; resolves when each has arrived or failed. */
export async function cacheMediaUrls(urls: unknown[] | null | undefined): Promise<void> {
  await Promise.all([...new Set(urls ?? [])].map(cacheMediaUrl));
}

export const cacheMediaUrlsAsync = (urls: unknown[] | null | undefined): void =>
  void cacheMediaUrls(urls).catch(() => undefined);

/** The URL to show: the cached copy, however old, or else the absolute URL. */
export async function getCachedMediaBlobUrl(url: string): Promise<string> {
  if (!isCacheableMediaUrl(url)) return url;
  const address = resolveMediaUrl(url);
  const file = cachedFileFor(FOLDER, address);
  return file.exists ? file.uri : address;
}

/** Deletes the copies of a picture that the server has deleted. */
export async function forgetMediaUrl(url: string): Promise<void> {
  if (!isCacheableMediaUrl(url)) return;
  const address = resolveMediaUrl(url);
  const file = cachedFileFor(FOLDER, address);
  if (file.exists) file.delete();
  await forgetShownPicture(address);
}

export async function clearMediaCache(): Promise<void> {
  clearings += 1;
  clearDirectory(FOLDER);
  await forgetShownPictures();
}

export const estimateMediaCacheBytes = async (): Promise<number> => directorySizeBytes(FOLDER);
