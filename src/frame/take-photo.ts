import { CAMERA_BLOCKED, type PickedImage, takePhotoWithCamera } from "@/platform/pictures/photo-picker";
import { tellBlocked } from "./blocked-by-phone";

/**
 * A new photo from the phone's camera, or null. If the permission was denied for good, the user is led to the settings.
 */
export async function takePhoto(): Promise<PickedImage | null> {
  const taken = await takePhotoWithCamera();
  if (taken !== CAMERA_BLOCKED) return taken;
  tellBlocked("camera");
  return null;
}
