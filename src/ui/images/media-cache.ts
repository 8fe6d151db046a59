/** The part of the device's media cache that pictures need. */
export interface MediaCache {
  /** The URL to show: that of the cached copy, or else the absolute one. */
  getCachedMediaBlobUrl(url: string): Promise<string>;
  /** Caches the file; resolves with whether there is a fresh copy. */
  cacheMediaUrl(url: string): Promise<boolean>;
  isCacheableMediaUrl(url: string): boolean;
  /** The absolute URL for one that is relative to the server. */
  resolveMediaUrl(url: string): string;
}

// Until `setMediaCache` is called at app start, URLs are used as they are.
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
