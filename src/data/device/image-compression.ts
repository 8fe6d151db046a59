import { type JpegFile, type LoadedImage, loadImage } from "@/platform/pictures/image-file";

export const PROGRESS_PHOTO_MAX_DIMENSION = 1600;
export const PROGRESS_PHOTO_QUALITY = 0.82;
export const PROGRESS_PHOTO_MAX_BYTES = 1_572_864;

/** A picture as the pickers, the camera or a stored photo give it. */
export type ImageSource = string | { uri?: string | null } | null | undefined;

interface Limits {
  maxDimension?: number | null;
  quality?: number | null;
  maxBytes?: number | null;
}

const SIDES = [1280, 1024, 800];
const QUALITIES = [0.72, 0.62, 0.52];
const ADDRESS = /^(data:|file:|content:|ph:|blob:|https?:)/;

function addressOf(source: ImageSource): string | null {
  const text = typeof source === "string" ? source : source?.uri;
  if (!text) return null;
  return ADDRESS.test(text) || typeof source !== "string" ? text : `data:image/jpeg;base64,${text}`;
}

/** The size of a base64 text once decoded, in bytes. */
const decodedSize = (base64: string): number =>
  Math.floor((base64.length * 3) / 4) - (base64.endsWith("==") ? 2 : base64.endsWith("=") ? 1 : 0);

/** Scales a picture down to at most `side` on its longer side; never up. */
function resized(address: string, original: LoadedImage, side: number): Promise<LoadedImage> | LoadedImage {
  const scale = side / Math.max(original.width, original.height);
  if (scale >= 1) return original;
  return loadImage(address, {
    width: Math.round(original.width * scale),
    height: Math.round(original.height * scale),
  });
}

/**
 * Compresses a picture to the byte limit, reducing first the quality, then the size. If nothing fits, returns the
 * smallest.
 */
async function compress(source: ImageSource, limits: Limits): Promise<JpegFile | null> {
  const address = addressOf(source);
  if (!address) return null;
  const side = limits.maxDimension ?? PROGRESS_PHOTO_MAX_DIMENSION;
  const budget = limits.maxBytes ?? PROGRESS_PHOTO_MAX_BYTES;
  const original = await loadImage(address);
  let last: JpegFile | null = null;
  for (const most of [side, ...SIDES.map((smaller) => Math.min(side, smaller))]) {
    const image = await resized(address, original, most);
    for (const quality of [limits.quality ?? PROGRESS_PHOTO_QUALITY, ...QUALITIES]) {
      last = await image.saveJpeg(quality);
      if (last.base64 && decodedSize(last.base64) <= budget) return last;
    }
  }
  return last;
}

export interface CompressedFile extends JpegFile {
  name: string;
  type: "image/jpeg";
}

/** A small JPEG file of a picture, or the picture unchanged where none can be made. */
export async function compressImageFile<Source extends ImageSource>(
  source: Source,
  { fileName = "photo.jpg", ...limits }: Limits & { fileName?: string } = {},
): Promise<CompressedFile | Source> {
  const file = await compress(source, limits).catch(() => null);
  return file?.uri ? { ...file, name: fileName, type: "image/jpeg" } : source;
}

/** The same as a data URL; empty without a picture. */
export async function compressImageToDataUrl(source: ImageSource, limits: Limits = {}): Promise<string> {
  if (!source) return "";
  const file = await compress(source, limits);
  if (!file?.base64) throw new Error("Failed to read image");
  return `data:image/jpeg;base64,${file.base64}`;
}
