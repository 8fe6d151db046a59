import { Camera, type CameraPictureOptions, CameraView } from "expo-camera";
import { type Ref, useEffect, useImperativeHandle, useLayoutEffect, useRef, useState } from "react";
import { StyleSheet } from "react-native";
import { subscribeToVisibility } from "../lifecycle/visibility";
import { useCodeReader } from "./code-reader";

/** The codes that shops print on food. */
const PRODUCT_CODES = {
  barcodeTypes: ["ean13" as const, "ean8" as const, "upc_a" as const, "upc_e" as const, "code128" as const],
};

export interface StillPicture {
  uri: string;
  width: number;
  height: number;
}

export interface CameraHandle {
  /** Quality from 0 to 1. */
  takePicture: (quality: number) => Promise<StillPicture>;
}

export interface CameraPreviewProps {
  torch?: boolean;
  /** Whether it scans for product codes. Android restarts the camera when this changes, and shows black meanwhile. */
  readsCodes?: boolean;
  /** Called for a code again and again while the camera sees it. */
  onCode?: (text: string) => void;
  onReady?: () => void;
  ref?: Ref<CameraHandle>;
}

const PICTURE_TRIES = 20;

/** Retries, since browsers say that the camera is ready before its first picture has arrived. */
async function pictureOf(camera: CameraView | null, options: CameraPictureOptions) {
  for (let tries = 1; ; tries++) {
    try {
      return await camera?.takePictureAsync(options);
    } catch (error) {
      const isEarly = (error as { code?: string }).code === "ERR_CAMERA_NOT_READY";
      if (!isEarly || tries === PICTURE_TRIES) throw error;
      await new Promise((again) => setTimeout(again, 100));
    }
  }
}

/** The picture of the back camera; it fills its parent. Needs the permission. */
export function CameraPreview({
  torch = false,
  readsCodes = false,
  onCode,
  onReady,
  ref,
}: CameraPreviewProps) {
  const camera = useRef<CameraView>(null);
  const canRead = useCodeReader();
  // The browser's camera goes on calling the first function that it was given.
  const latest = useRef(onCode);
  useLayoutEffect(() => {
    latest.current = onCode;
  }, [onCode]);

  useImperativeHandle(ref, () => ({
    takePicture: async (quality) => {
      const options: CameraPictureOptions = { quality, shutterSound: false };
      const picture = await pictureOf(camera.current, options);
      if (!picture) throw new Error("The camera has closed");
      const { uri, width, height } = picture;
      return { uri, width, height };
    },
  }));

  return (
    <CameraView
      ref={camera}
      style={StyleSheet.absoluteFill}
      facing="back"
      enableTorch={torch}
      barcodeScannerSettings={PRODUCT_CODES}
      onBarcodeScanned={readsCodes && canRead ? ({ data }) => latest.current?.(data) : undefined}
      onCameraReady={onReady}
    />
  );
}

export interface CameraPermission {
  granted: boolean;
  canAskAgain: boolean;
}

/** A browser may not report the permission: then only a request tells. */
const UNKNOWN: CameraPermission = { granted: false, canAskAgain: true };

const read = (): Promise<CameraPermission> => Camera.getCameraPermissionsAsync().catch(() => UNKNOWN);

/**
 * Whether the camera may be used; null until the system has answered. The user is asked once while a view that needs it
 * is open: after a second refusal a phone never asks again, and a browser would ask without end. Further requests are
 * for a button.
 */
export function useCameraPermission(isOpen: boolean) {
  const [permission, setPermission] = useState<CameraPermission | null>(null);

  useEffect(() => {
    if (!isOpen) return;
    let isWanted = true;
    const show = (next: CameraPermission) => {
      if (isWanted) setPermission(next);
    };
    const askOnce = async () => {
      const known = await read();
      show(known);
      if (isWanted && !known.granted && known.canAskAgain) show(await Camera.requestCameraPermissionsAsync());
    };
    void askOnce().catch(() => undefined);
    // It may have been allowed in the phone's settings meanwhile.
    const stop = subscribeToVisibility((visibility) => {
      if (visibility === "visible") void read().then(show);
    });
    return () => {
      isWanted = false;
      stop();
    };
  }, [isOpen]);

  const ask = async () => setPermission(await Camera.requestCameraPermissionsAsync().catch(() => UNKNOWN));
  return { permission, ask };
}
