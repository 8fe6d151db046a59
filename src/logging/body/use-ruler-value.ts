import { useState } from "react";

/** A ruler's value: the last known one, until it is moved by hand. */
export function useRulerValue(known: number | null, fallback: number) {
  const [moved, setMoved] = useState<{ to: number; from: number | null } | null>(null);
  // After the first move the key is frozen: a value that is loaded later must not remount the ruler under the finger.
  const start = moved ? moved.from : known;
  return {
    value: moved?.to ?? known ?? fallback,
    rulerKey: start ?? "default",
    change: (to: number) => setMoved({ to, from: start }),
  };
}
