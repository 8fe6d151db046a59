import { useState } from "react";
import { nextFrame } from "@/platform/next-frame";

/** What a form tells in `FormError`. The same notice comes anew each time: one that only stands there says nothing. */
export function useFormError() {
  const [error, setError] = useState("");
  const tell = (text: string): void => {
    setError("");
    if (text) void nextFrame().then(() => setError(text));
  };
  return [error, tell] as const;
}
