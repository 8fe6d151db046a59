// expo-image-picker for tests: a phone on which nobody takes or chooses a picture.
import type { ImagePickerResult } from "expo-image-picker";

const ALLOWED = { granted: true, canAskAgain: true };
const CANCELED: ImagePickerResult = { canceled: true, assets: null };

export const requestCameraPermissionsAsync = async () => ALLOWED;
export const launchCameraAsync = async () => CANCELED;
export const launchImageLibraryAsync = async () => CANCELED;

let pending: ImagePickerResult | null = null;
/** What the system's camera took while Android had ended the app. */
export const takenMeanwhile = (result: ImagePickerResult): void => {
  pending = result;
};
/** ImagePickerModule.kt gives it once. */
export const getPendingResultAsync = async () => {
  const result = pending;
  pending = null;
  return result;
};
