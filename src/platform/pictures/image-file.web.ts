import type { LoadedImage } from "./image-file";

/** Reads a picture, in a size if one is given. */
export async function loadImage(uri: string, size?: { width: number; height: number }): Promise<LoadedImage> {
  const picture = new Image();
  picture.crossOrigin = "anonymous";
  picture.src = uri;
  await picture.decode();
  const { width, height } = size ?? { width: picture.naturalWidth, height: picture.naturalHeight };
  return {
    width,
    height,
    saveJpeg: async (quality) => {
      const canvas = document.createElement("canvas");
      canvas.width = width;
      canvas.height = height;
      const pen = canvas.getContext("2d");
      if (!pen) throw new Error("The browser can't draw pictures");
      // A JPEG has no transparency: without a ground it would be black there.
      pen.fillStyle = "white";
      pen.fillRect(0, 0, width, height);
      pen.imageSmoothingQuality = "high";
      pen.drawImage(picture, 0, 0, width, height);
      const address = canvas.toDataURL("image/jpeg", quality);
      return { uri: address, base64: address.replace(/^data:[^,]*,/, "") };
    },
  };
}
