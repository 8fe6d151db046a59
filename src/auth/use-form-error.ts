import { useRef, useState } from "react";
import { nextFrame } from "@/platform/next-frame";

/** What a form tells in `FormError`. The same notice comes anew each time: one that only stands there says nothing. */
export function useFormError() {
  const [error, setError] = useState("");
  const latest = useRef("");
  const tell = (text: string): void => {
    latest.current = text;
    setError("");
    // By then it may be another one, or none.
    if (text) void nextFrame().then(() => setError(latest.current));
  };
  return [error, tell] as const;
}
