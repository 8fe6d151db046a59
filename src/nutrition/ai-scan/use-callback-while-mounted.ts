import { useLayoutEffect, useRef } from "react";

/** For the end of a long operation: calls the latest callback, or nothing after the component has unmounted. */
export function useCallbackWhileMounted<Arguments extends unknown[]>(
  callback: (...given: Arguments) => void,
) {
  const latest = useRef<typeof callback | null>(null);
  useLayoutEffect(() => {
    latest.current = callback;
    return () => {
      latest.current = null;
    };
  }, [callback]);
  return (...given: Arguments) => latest.current?.(...given);
}
