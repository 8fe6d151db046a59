import { File } from "expo-file-system";
import { Image } from "expo-image";

/** Clears the image component's own caches, on disk and in memory. */
export async function forgetShownPictures(): Promise<void> {
  await Promise.all([Image.clearDiskCache(), Image.clearMemoryCache()]);
}

/** Deletes the image component's copy of one picture. */
export async function forgetShownPicture(address: string): Promise<void> {
  const path = await Image.getCachePathAsync(address);
  if (path) new File(`file://${path}`).delete();
}
