import { useEffect, useState } from "react";
import { isDeviceOnline } from "@/platform/lifecycle/device-signals";
import { mediaCache } from "./media-cache";

/** The current URL of a picture or video: its own, or that of the cached copy once there is one. */
export function useCachedMediaUrl(sourceUrl: string | null | undefined): string | undefined {
  const [held, setHeld] = useState<{ source: string; address: string }>();

  useEffect(() => {
    if (!sourceUrl) return;
    const { getCachedMediaBlobUrl, cacheMediaUrl, isCacheableMediaUrl } = mediaCache();
    let wanted = true;
    const look = async () => {
      const address = await getCachedMediaBlobUrl(sourceUrl);
      if (wanted) setHeld({ source: sourceUrl, address });
    };
    const follow = async () => {
      await look();
      if (!wanted || !isDeviceOnline() || !isCacheableMediaUrl(sourceUrl)) return;
      if (await cacheMediaUrl(sourceUrl)) await look();
    };
    follow().catch(() => undefined);
    return () => {
      wanted = false;
    };
  }, [sourceUrl]);

  if (!sourceUrl) return undefined;
  // Just after a change of `sourceUrl`, the state still belongs to the previous one.
  return held?.source === sourceUrl ? held.address : sourceUrl;
}
