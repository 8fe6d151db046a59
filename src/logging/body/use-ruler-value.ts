import { useState } from "react";

/** What a ruler stands at: the value known last, until it is moved by hand. */
export function useRulerValue(known: number | null, fallback: number) {
  const [moved, setMoved] = useState<{ to: number; from: number | null } | null>(null);
  // A value that becomes known later must not take the ruler out of somebody's hand.
  const start = moved ? moved.from : known;
  return {
    value: moved?.to ?? known ?? fallback,
    rulerKey: start ?? "default",
    change: (to: number) => setMoved({ to, from: start }),
  };
}
