import { useEffect, useRef, useState } from "react";
import type { Food } from "@/domain/nutrition/records";
import { unwrap } from "@/domain/replies";
import { useLatestRequest } from "@/hooks/latest-request";
import { useFoodByBarcode } from "@/hooks/nutrition/product-lookup";
import type { TextKey } from "@/i18n/translate";
import { now } from "@/platform/clock";
import { currentlyOnline } from "@/platform/network";
import { haptics } from "@/ui/haptics";

/** The camera reports a code repeatedly while it sees it: within this time a repetition is ignored. */
const SAME_CODE_MS = 2500;

export interface ScanFailure {
  code: string;
  messageKey: TextKey;
  canAddManually: boolean;
}

export interface FoundFood {
  barcode: string;
  /** "openfoodfacts" for a product that became a food of the library with this look-up. */
  source: string;
}

interface Failure {
  code?: unknown;
  status?: unknown;
}

const UNAVAILABLE = "BARCODE_SOURCE_UNAVAILABLE";

export function messageKeyForError({ code, status }: Failure): TextKey {
  if (code === "BARCODE_DATA_UNUSABLE") return "mobile.barcodeScanner.unusable";
  if (code === "BARCODE_NOT_FOUND" || (code !== UNAVAILABLE && status === 404))
    return "mobile.barcodeScanner.notFound";
  return "mobile.barcodeScanner.unavailable";
}

/** Finds the food of a code that the camera has read, one at a time. Closing aborts the look-up. */
export function useBarcodeLookup(isOpen: boolean, onFound: (food: Food, found: FoundFood) => void) {
  const { mutateAsync: lookUp } = useFoodByBarcode();
  const [failure, setFailure] = useState<ScanFailure | null>(null);
  const [isBusy, setIsBusy] = useState(false);
  const lastRead = useRef({ code: "", at: 0 });
  const isRunning = useRef(false);
  const { begin, abort } = useLatestRequest();

  useEffect(() => (isOpen ? abort : undefined), [isOpen, abort]);

  const find = async (barcode: string): Promise<void> => {
    const signal = begin();
    isRunning.current = true;
    setIsBusy(true);
    void haptics.light();
    try {
      const answer = unwrap(await lookUp({ barcode, signal }));
      if (signal.aborted) return;
      if (!answer?.food) throw { code: "BARCODE_NOT_FOUND", status: 404 };
      void haptics.success();
      onFound(answer.food, { barcode, source: answer.source || "catalogue" });
    } catch (error) {
      if (signal.aborted) return;
      void haptics.error();
      const reason = error as Failure;
      setFailure({
        code: barcode,
        messageKey: messageKeyForError(reason),
        canAddManually: reason.code !== UNAVAILABLE,
      });
    } finally {
      isRunning.current = false;
      setIsBusy(false);
    }
  };

  const read = (text: string): void => {
    const code = text.replace(/[^0-9]/g, "");
    const isSame = code === lastRead.current.code && now() - lastRead.current.at < SAME_CODE_MS;
    if (!code || isRunning.current || isSame) return;
    lastRead.current = { code, at: now() };
    if (currentlyOnline()) void find(code);
    else setFailure({ code, messageKey: "mobile.barcodeScanner.offline", canAddManually: false });
  };

  return {
    read: isOpen && !isBusy && !failure ? read : undefined,
    isBusy,
    failure,
    scanAgain: () => setFailure(null),
  };
}
