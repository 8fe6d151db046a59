import { useEffect, useState } from "react";
import type { ProgressPhotoItem } from "./photo-items";
import { photoRepository } from "./photos";

const NONE: Readonly<Record<string, string>> = {};

/** Thumbnails of photos on this device, by `pendingPhotoId`. All are read in one go. */
export function usePendingPhotoBlobUrls(
  photos: readonly { pendingPhotoId?: string }[],
  { enabled = true } = {},
): Readonly<Record<string, string>> {
  const ids = photos.flatMap(({ pendingPhotoId }) => pendingPhotoId || []).join(",");
  const [previews, setPreviews] = useState(NONE);
  const isWanted = enabled && ids !== "";
  useEffect(() => {
    if (!isWanted) return;
    let isNewest = true;
    photoRepository
      .getDevicePhotoPreviews(ids.split(","))
      .then((read) => isNewest && setPreviews(read))
      .catch(() => undefined);
    return () => {
      isNewest = false;
    };
  }, [ids, isWanted]);
  return isWanted ? previews : NONE;
}

/** The URL of a full-size photo: undefined until it has been read from the device, null if that fails. */
export function useFullSizePhoto(photo: ProgressPhotoItem | null): string | null | undefined {
  const { pendingPhotoId, url } = photo ?? {};
  const [read, setRead] = useState<{ id: string; picture: string | null }>();
  useEffect(() => {
    if (!pendingPhotoId) return;
    let isWanted = true;
    const show = (picture: string | null) => isWanted && setRead({ id: pendingPhotoId, picture });
    photoRepository.getDevicePhotoBlob(pendingPhotoId).then(show, () => show(null));
    return () => {
      isWanted = false;
    };
  }, [pendingPhotoId]);
  if (!pendingPhotoId) return url || null;
  return read?.id === pendingPhotoId ? read.picture : undefined;
}
