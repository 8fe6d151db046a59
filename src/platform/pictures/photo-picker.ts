import {
  type ImagePickerOptions,
  type ImagePickerResult,
  launchCameraAsync,
  launchImageLibraryAsync,
  requestCameraPermissionsAsync,
} from "expo-image-picker";
import { Platform } from "react-native";
import { listFiles } from "../files/file-cache";
import { blockRestartUntilReturn } from "../lifecycle/restart-block";

/** A picture that the person chose or took. */
export interface PickedImage {
  /** Where it lies on this device. */
  uri: string;
  width: number;
  height: number;
  fileName: string;
  /** Its content type. */
  type: string;
}

interface PickOptions {
  /** Of the JPEG, from 0 to 1. */
  quality?: number;
}

const optionsFor = ({ quality = 0.9 }: PickOptions): ImagePickerOptions => ({
  mediaTypes: ["images"],
  quality,
  // In a browser, the file's own URL isn't one that `AppImage` shows.
  base64: Platform.OS === "web",
});

function firstOf({ canceled, assets }: ImagePickerResult): PickedImage | null {
  const picked = canceled ? null : assets?.[0];
  if (!picked) return null;
  const { width, height, fileName, mimeType, base64 } = picked;
  // A browser's file chooser lets anything through; what has no size is no picture.
  if (!width || !height) throw new Error("The chosen file is no picture");
  const type = mimeType || "image/jpeg";
  const uri = base64 ? `data:${type};base64,${base64}` : picked.uri;
  return { uri, width, height, fileName: fileName || "photo.jpg", type };
}

/** One picture from the photo library, or null if the person chose none. It fails where the library does. */
export async function pickImageFromLibrary(options: PickOptions = {}): Promise<PickedImage | null> {
  blockRestartUntilReturn();
  return firstOf(await launchImageLibraryAsync({ ...optionsFor(options), allowsMultipleSelection: false }));
}

/** The person has refused the camera, and the phone won't ask again: only its settings help. */
export const CAMERA_BLOCKED = "camera-blocked";

/** A new picture from the system's camera, or null if the person took none or doesn't allow the camera just now. */
export async function takePhotoWithCamera(
  options: PickOptions = {},
): Promise<PickedImage | null | typeof CAMERA_BLOCKED> {
  const { granted, canAskAgain } = await requestCameraPermissionsAsync();
  if (!granted) return canAskAgain ? null : CAMERA_BLOCKED;
  blockRestartUntilReturn();
  return firstOf(await launchCameraAsync(optionsFor(options)));
}

/** In the cache. */
const PICKED = "ImagePicker";

/**
 * The newest picture that a camera has left here since a moment, if Android has killed the app behind it: the camera's
 * result then arrives before any code of the app runs, and is lost. An empty file means that no picture was taken.
 */
export function recoverPhotoSince(moment: number): Pick<PickedImage, "uri"> | null {
  const timeOf = ({ lastModified }: { lastModified: number | null }) => lastModified ?? 0;
  const [newest] = listFiles(PICKED)
    .filter((file) => file.size > 0 && timeOf(file) > moment)
    .sort((one, other) => timeOf(other) - timeOf(one));
  return newest ? { uri: newest.uri } : null;
}
