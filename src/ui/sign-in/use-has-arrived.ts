import { useEffect, useState } from "react";

/** Longer than the two halves of a double tap are apart. */
const DOUBLE_TAP_MS = 250;

/**
 * False for the first moment of a step. Its buttons stand where those of the step before stood, so a double tap there
 * would answer a question that nobody has seen.
 */
export function useHasArrived(step: string): boolean {
  const [arrived, setArrived] = useState<string | null>(null);
  useEffect(() => {
    const timer = setTimeout(() => setArrived(step), DOUBLE_TAP_MS);
    return () => clearTimeout(timer);
  }, [step]);
  return arrived === step;
}
