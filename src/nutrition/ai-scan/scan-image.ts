import { compressImageFile } from "@/data/device/image-compression";
import { sha256 } from "@/platform/digest";
import type { PickedFile } from "@/platform/files/form-file";
import { readAsBase64 } from "@/platform/files/picked-file";
import type { PickedImage } from "@/platform/pictures/photo-picker";

const UPLOAD_NAME = "scan.jpg";

/** A hash of the picked image, computed over its base64 text, not its bytes. */
export const hashImageFile = async ({ uri, base64 }: PickedImage & { base64?: string }): Promise<string> =>
  sha256(base64 ?? (await readAsBase64(uri)));

/** Compresses a picture for the upload; returns it as it was picked if that fails. */
export async function compressScanImage(
  image: PickedImage,
  { maxDimension = 1600, quality = 0.82 }: { maxDimension?: number; quality?: number } = {},
): Promise<PickedFile> {
  const { uri, type } = await compressImageFile(image, { maxDimension, quality, fileName: UPLOAD_NAME });
  return { uri, name: UPLOAD_NAME, type: type || "image/jpeg" };
}
