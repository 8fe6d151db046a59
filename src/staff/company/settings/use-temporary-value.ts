import { useEffect, useState } from "react";

/**
 * Holds a value for a short time, so that the page can confirm what was done. A new value restarts the timer.
 *
 *     const [hasSaved, tellSaved] = useTemporaryValue<true>();
 */
export function useTemporaryValue<Value>(lengthMs = 2000) {
  const [held, setHeld] = useState<{ value: Value } | null>(null);
  useEffect(() => {
    if (!held) return;
    const end = setTimeout(() => setHeld(null), lengthMs);
    return () => clearTimeout(end);
  }, [held, lengthMs]);
  return [held?.value ?? null, (value: Value) => setHeld({ value })] as const;
}
