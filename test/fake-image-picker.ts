// expo-image-picker for tests: a phone on which nobody takes or chooses a picture, unless a test says so.
import { randomUUID } from "node:crypto";
import type { ImagePickerResult } from "expo-image-picker";
import { File, Paths } from "./fake-file-system";

const ALLOWED = { granted: true, canAskAgain: true };
const CANCELED: ImagePickerResult = { canceled: true, assets: null };

/** What happens while the camera is open: somebody takes a picture or none, and Android may kill the app. */
export const camera = { picture: "", endsApp: false };

function newFile(): File {
  const file = new File(Paths.cache, "ImagePicker", `${randomUUID()}.jpeg`);
  file.create({ intermediates: true });
  return file;
}

export const requestCameraPermissionsAsync = async () => ALLOWED;

/** ImagePickerModule.kt: the camera writes into an empty file, which is deleted once the app has a copy. */
export async function launchCameraAsync(): Promise<ImagePickerResult> {
  const file = newFile();
  if (camera.picture) file.write(camera.picture);
  if (camera.endsApp) return new Promise(() => undefined);
  const copy = camera.picture ? newFile() : null;
  copy?.write(camera.picture);
  file.delete();
  return copy
    ? { canceled: false, assets: [{ uri: copy.uri, width: 3, height: 4, type: "image" }] }
    : CANCELED;
}

export const launchImageLibraryAsync = async () => CANCELED;

/** The camera's result arrives before React runs again, and is dropped (`onActivityResult` in ReactHostImpl.kt). */
export const getPendingResultAsync = async () => null;
