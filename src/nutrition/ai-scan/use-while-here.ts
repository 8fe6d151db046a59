import { useLayoutEffect, useRef } from "react";

/** For the end of something long: calls the newest callback, and none once the component has gone. */
export function useWhileHere<Arguments extends unknown[]>(callback: (...given: Arguments) => void) {
  const latest = useRef<typeof callback | null>(null);
  useLayoutEffect(() => {
    latest.current = callback;
    return () => {
      latest.current = null;
    };
  }, [callback]);
  return (...given: Arguments) => latest.current?.(...given);
}
