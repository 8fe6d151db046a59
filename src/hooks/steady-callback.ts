import { useLayoutEffect, useRef, useState } from "react";

/**
 * A function that stays the same while what it does changes: rows that hold it aren't drawn anew at every letter. It is
 * for answers to taps, never to be called while drawing.
 */
export function useSteadyCallback<Args extends unknown[], Answer>(
  callback: (...args: Args) => Answer,
): (...args: Args) => Answer {
  const latest = useRef(callback);
  // Before anybody can touch what has been drawn: on a busy phone a touch is heard ahead of later effects.
  useLayoutEffect(() => {
    latest.current = callback;
  });
  const [steady] = useState(
    () =>
      (...args: Args) =>
        latest.current(...args),
  );
  return steady;
}
