/** A page knows nothing of the disk. */
export const readDiskSpace = (): { total: number; available: number } => ({ total: 0, available: 0 });

export async function estimateUsage(): Promise<{ usage: number; quota: number } | null> {
  const estimate = await navigator.storage?.estimate?.().catch(() => null);
  return estimate ? { usage: estimate.usage || 0, quota: estimate.quota || 0 } : null;
}

// `caches` only exists on https and localhost.
const cacheNames = async (): Promise<string[]> => ("caches" in window ? caches.keys() : []);

export async function responseCacheBytes(): Promise<number> {
  let bytes = 0;
  for (const name of await cacheNames()) {
    const cache = await caches.open(name);
    for (const request of await cache.keys()) {
      const response = await cache.match(request);
      const body = await response?.blob().catch(() => null);
      bytes += body?.size ?? 0;
    }
  }
  return bytes;
}

export async function clearResponseCaches(): Promise<void> {
  for (const name of await cacheNames()) await caches.delete(name);
}
