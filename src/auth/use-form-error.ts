import { useRef, useState } from "react";
import { nextFrame } from "@/platform/screen/next-frame";

/** The text for `FormError`. The same error is removed and shown again, since one that merely stays isn't noticed. */
export function useFormError() {
  const [error, setError] = useState("");
  const latest = useRef("");
  const tell = (text: string): void => {
    latest.current = text;
    setError("");
    // By then the text may have changed, or be gone.
    if (text) void nextFrame().then(() => setError(latest.current));
  };
  return [error, tell] as const;
}
