import { CAMERA_BLOCKED, type PickedImage, takePhotoWithCamera } from "@/platform/photo-picker";
import { tellBlocked } from "./blocked-by-phone";

/** A new photo from the phone's camera, or null. Whoever has refused the camera for good is led to the settings. */
export async function takePhoto(): Promise<PickedImage | null> {
  const taken = await takePhotoWithCamera();
  if (taken !== CAMERA_BLOCKED) return taken;
  tellBlocked("camera");
  return null;
}
