import type { PhotoAngle } from "@/domain/day/photo-angles";
import type { Measurement, ProgressPhoto } from "@/domain/records";

/** The newest photo of an angle that can be shown. The measurements come newest first. */
export function findPastPhotoForAngle(
  measurements: readonly Measurement[],
  angle: PhotoAngle,
): ProgressPhoto | null {
  for (const { photos } of measurements) {
    const found = Array.isArray(photos) && photos.find((photo) => photo.angle === angle && photo.url);
    if (found) return found;
  }
  return null;
}
