import { Image } from "expo-image";

/** Clears the image component's own caches, on disk and in memory. */
export async function forgetShownPictures(): Promise<void> {
  await Promise.all([Image.clearDiskCache(), Image.clearMemoryCache()]);
}
