import { useLayoutEffect, useRef, useState } from "react";

/**
 * A callback whose identity is stable while its code changes, so that rows that get it aren't re-rendered at every
 * letter. It is for event handlers, and must not be called during rendering.
 */
export function useStableCallback<Args extends unknown[], Answer>(
  callback: (...args: Args) => Answer,
): (...args: Args) => Answer {
  const latest = useRef(callback);
  // A layout effect, since on a busy phone a touch may be handled before other effects run.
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
