import { useState } from "react";
import { copyText } from "@/platform/clipboard";

const SHOWN_MS = 2000;

/** Which of several texts has just been copied. */
export function useCopied() {
  const [copiedId, setCopiedId] = useState<string | null>(null);
  const copy = async (id: string, text: string): Promise<boolean> => {
    if (!(await copyText(text))) return false;
    setCopiedId(id);
    // Another one may have taken its place.
    setTimeout(() => setCopiedId((latest) => (latest === id ? null : latest)), SHOWN_MS);
    return true;
  };
  return { copiedId, copy };
}
