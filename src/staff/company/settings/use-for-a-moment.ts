import { useEffect, useState } from "react";

/**
 * Holds what has just been done, so that the page can say so for a moment. A later one gets its whole time.
 *
 *     const [hasSaved, tellSaved] = useForAMoment<true>();
 */
export function useForAMoment<Value>(lengthMs = 2000) {
  const [held, setHeld] = useState<{ value: Value } | null>(null);
  useEffect(() => {
    if (!held) return;
    const end = setTimeout(() => setHeld(null), lengthMs);
    return () => clearTimeout(end);
  }, [held, lengthMs]);
  return [held?.value ?? null, (value: Value) => setHeld({ value })] as const;
}
