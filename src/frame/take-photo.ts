import { translateOutsideReact } from "@/i18n/locale";
import { openAppSettings } from "@/platform/app-settings";
import { notice } from "@/platform/notice";
import { CAMERA_BLOCKED, type PickedImage, takePhotoWithCamera } from "@/platform/photo-picker";

const LONG_ENOUGH_TO_DECIDE_MS = 8000;

/** A new photo from the phone's camera, or null. Whoever has refused the camera for good is led to the settings. */
export async function takePhoto(): Promise<PickedImage | null> {
  const taken = await takePhotoWithCamera();
  if (taken !== CAMERA_BLOCKED) return taken;
  notice.warning(translateOutsideReact("app.camera.blocked"), {
    duration: LONG_ENOUGH_TO_DECIDE_MS,
    action: { label: translateOutsideReact("app.camera.openSettings"), onClick: openAppSettings },
  });
  return null;
}
