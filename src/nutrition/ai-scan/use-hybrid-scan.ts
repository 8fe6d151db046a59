import { useState } from "react";
import type { FoodScanResult } from "@/domain/nutrition/records";
import { unwrap } from "@/domain/replies";
import { useLatestRequest } from "@/hooks/latest-request";
import { useScanFoodImage, useScanFoodText } from "@/hooks/nutrition/food-scan";
import { appendFile } from "@/platform/files/form-file";
import type { PickedImage } from "@/platform/pictures/photo-picker";
import { nextFrame } from "@/platform/screen/next-frame";
import { compressScanImage, hashImageFile } from "./scan-image";

export const MAX_SCAN_NOTE_LENGTH = 500;

/** The form data for the server, with the fields in the required order. */
async function formOf(photo: PickedImage, note: string, locale: string): Promise<FormData> {
  const [hash, image] = await Promise.all([hashImageFile(photo), compressScanImage(photo)]);
  const form = new FormData();
  await appendFile(form, "image", image);
  form.append("sourceImageHash", hash);
  form.append("locale", locale);
  if (note) form.append("contextText", note);
  return form;
}

export type HybridScan = ReturnType<typeof useHybridScan>;

/** A meal's photo with a note, and their analysis. Photo and note stay until they are removed. */
export function useHybridScan({ locale }: { locale: string }) {
  const [photo, setPhoto] = useState<PickedImage | null>(null);
  const [note, setNoteText] = useState("");
  const [isAnalyzing, setIsAnalyzing] = useState(false);
  const [result, setResult] = useState<FoodScanResult | null>(null);
  const { begin, abort } = useLatestRequest();
  const { mutateAsync: scanImage } = useScanFoodImage();
  const { mutateAsync: scanText } = useScanFoodText();

  const send = async (text: string, signal: AbortSignal): Promise<unknown> => {
    if (!photo) return scanText({ text, locale });
    // Reading a large photo blocks the JavaScript thread, so the progress view is rendered first.
    await nextFrame();
    if (signal.aborted) return null;
    const formData = await formOf(photo, text, locale);
    return signal.aborted ? null : scanImage({ formData, signal });
  };

  /** The foods that were found; null if nothing was sent or the analysis was cancelled. */
  const analyze = async (): Promise<FoodScanResult | null> => {
    const text = note.trim();
    if (!photo && !text) return null;
    const signal = begin();
    setIsAnalyzing(true);
    try {
      const answer = await send(text, signal);
      // Another analysis may be running by now.
      if (signal.aborted) return null;
      setIsAnalyzing(false);
      const found = unwrap(answer) ?? null;
      setResult(found);
      return found;
    } catch (error) {
      if (signal.aborted) return null;
      setIsAnalyzing(false);
      throw error;
    }
  };

  const cancel = () => {
    abort();
    setIsAnalyzing(false);
  };

  return {
    photo,
    note,
    isAnalyzing,
    result,
    setNote: (text?: string | null) => setNoteText((text ?? "").slice(0, MAX_SCAN_NOTE_LENGTH)),
    /** False if the file isn't a picture; the previous photo stays then. */
    choosePhoto: (file: PickedImage): boolean => {
      const isPicture = Boolean(file.uri) && (file.type || "image/jpeg").startsWith("image/");
      if (isPicture) setPhoto(file);
      return isPicture;
    },
    removePhoto: () => setPhoto(null),
    analyze,
    cancel,
    reset: () => {
      cancel();
      setPhoto(null);
      setNoteText("");
      setResult(null);
    },
  };
}
