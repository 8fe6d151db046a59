/** What pictures need of the copies that the device keeps. */
export interface MediaCache {
  /** The address to show: the copy on the device, or else the full address. */
  getCachedMediaBlobUrl(url: string): Promise<string>;
  /** Keeps a copy, and says whether there is a fresh one. */
  cacheMediaUrl(url: string): Promise<boolean>;
  isCacheableMediaUrl(url: string): boolean;
  /** The full address of what the server names relative to itself. */
  resolveMediaUrl(url: string): string;
}

// Until the app's start has handed the real one over, an address is shown as it stands.
let cache: MediaCache = {
  getCachedMediaBlobUrl: async (url) => url,
  cacheMediaUrl: async () => false,
  isCacheableMediaUrl: () => false,
  resolveMediaUrl: (url) => url,
};

export function setMediaCache(next: MediaCache): void {
  cache = next;
}

export const mediaCache = (): MediaCache => cache;
