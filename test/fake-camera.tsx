// The phone's camera for tests: expo-camera, and the system's own camera through expo-image-picker.
import type { ImagePickerResult } from "expo-image-picker";
import { useEffect } from "react";

type Report = (code: { data: string }) => void;

const ALLOWED = { granted: true, canAskAgain: true };
export const REFUSED_FOR_GOOD = { granted: false, canAskAgain: false };

export const phoneCamera = {
  permission: ALLOWED,
  /** How often the picture went dark and came back. */
  starts: 0,
  /** What the system's camera took while Android had ended the app. */
  pending: null as ImagePickerResult | null,
};
export const allowCamera = (): void => {
  phoneCamera.permission = ALLOWED;
};

let report: Report | undefined;
/** Somebody holds the camera over a code. */
export const showCode = (data: string): void => report?.({ data });

interface CameraViewProps {
  facing?: string;
  onBarcodeScanned?: Report;
}

export function CameraView({ facing, onBarcodeScanned }: CameraViewProps) {
  const readsCodes = Boolean(onBarcodeScanned);
  // ExpoCameraView.kt: `setShouldScanBarcodes` rebuilds the camera.
  // biome-ignore lint/correctness/useExhaustiveDependencies: each of them starts it anew
  useEffect(() => {
    phoneCamera.starts += 1;
  }, [readsCodes, facing]);
  useEffect(() => {
    report = onBarcodeScanned;
  });
  return null;
}

const readPermission = async () => phoneCamera.permission;
export const Camera = {
  getCameraPermissionsAsync: readPermission,
  requestCameraPermissionsAsync: readPermission,
};

const CANCELED: ImagePickerResult = { canceled: true, assets: null };
export const requestCameraPermissionsAsync = readPermission;
export const launchCameraAsync = async () => CANCELED;
export const launchImageLibraryAsync = async () => CANCELED;
/** ImagePickerModule.kt gives it once. */
export const getPendingResultAsync = async () => {
  const { pending } = phoneCamera;
  phoneCamera.pending = null;
  return pending;
};
