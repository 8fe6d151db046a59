import { useState } from "react";
import type { FoodScanResult } from "@/domain/nutrition/records";
import { unwrap } from "@/domain/replies";
import { useLatestRequest } from "@/hooks/latest-request";
import { useScanFoodImage, useScanFoodText } from "@/hooks/nutrition/food-scan";
import { appendFile } from "@/platform/form-file";
import { nextFrame } from "@/platform/next-frame";
import type { PickedImage } from "@/platform/photo-picker";
import { compressScanImage, hashImageFile } from "./scan-image";

export const MAX_SCAN_NOTE_LENGTH = 500;

/** The form that the platform takes; its fields have this order. */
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

/** A meal's photo with a note, and their analysis. What was entered stays until it is taken away. */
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
    // Reading a large photo takes the phone's whole attention: first it shows that the analysis has begun.
    await nextFrame();
    if (signal.aborted) return null;
    const formData = await formOf(photo, text, locale);
    return signal.aborted ? null : scanImage({ formData, signal });
  };

  /** The foods that were found; null where nothing was sent or the analysis was broken off. */
  const analyze = async (): Promise<FoodScanResult | null> => {
    const text = note.trim();
    if (!photo && !text) return null;
    const signal = begin();
    setIsAnalyzing(true);
    try {
      const answer = await send(text, signal);
      // By then it may be another analysis that is waited for.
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
    /** False for a file that is no picture; what was chosen before stays. */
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
