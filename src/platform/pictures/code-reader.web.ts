import { useEffect, useState } from "react";
import readerFile from "zxing-wasm/reader/zxing_reader.wasm";

let preparing: Promise<void> | undefined;

/** By default the scanner downloads its WebAssembly from a third party; the app brings its own. */
const prepared = (): Promise<void> => {
  preparing ??= import("barcode-detector").then(({ prepareZXingModule }) => {
    prepareZXingModule({ overrides: { locateFile: () => String(readerFile) } });
  });
  return preparing;
};

/** Whether the camera can scan for codes. Few browsers have a scanner of their own. */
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
