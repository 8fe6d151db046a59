import { ImageManipulator, SaveFormat } from "expo-image-manipulator";

export interface JpegFile {
  uri: string;
  /** The JPEG data. */
  base64: string;
}

/** A picture that was read once and can be written in several qualities. */
export interface LoadedImage {
  width: number;
  height: number;
  saveJpeg(quality: number): Promise<JpegFile>;
}

/** Reads a picture, in a size if one is given. */
export async function loadImage(uri: string, size?: { width: number; height: number }): Promise<LoadedImage> {
  const context = ImageManipulator.manipulate(uri);
  const image = await (size ? context.resize(size) : context).renderAsync();
  return {
    width: image.width,
    height: image.height,
    saveJpeg: async (quality) => {
      const saved = await image.saveAsync({ format: SaveFormat.JPEG, compress: quality, base64: true });
      return { uri: saved.uri, base64: (saved.base64 ?? "").replace(/^data:[^,]*,/, "") };
    },
  };
}
