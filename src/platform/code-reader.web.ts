import { useEffect, useState } from "react";
import readerFile from "zxing-wasm/reader/zxing_reader.wasm";

let preparing: Promise<void> | undefined;

/** The reader would fetch its program from a foreign address; the app brings it along. */
const prepared = (): Promise<void> => {
  preparing ??= import("barcode-detector").then(({ prepareZXingModule }) => {
    prepareZXingModule({ overrides: { locateFile: () => String(readerFile) } });
  });
  return preparing;
};

/** Whether the camera can look for codes. Few browsers can by themselves. */
export function useCodeReader(): boolean {
  const [isReady, setIsReady] = useState("BarcodeDetector" in globalThis);
  useEffect(() => {
    if (isReady) return;
    let isWanted = true;
    prepared().then(
      () => isWanted && setIsReady(true),
      () => {
        preparing = undefined;
      },
    );
    return () => {
      isWanted = false;
    };
  }, [isReady]);
  return isReady;
}
