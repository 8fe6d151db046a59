import { Image } from "expo-image";

/** Pictures that were on screen are kept by what draws them, on disk and in memory. */
export async function forgetShownPictures(): Promise<void> {
  await Promise.all([Image.clearDiskCache(), Image.clearMemoryCache()]);
}
