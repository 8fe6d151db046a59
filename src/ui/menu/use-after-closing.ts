import { useEffect, useRef } from "react";

type Action = () => void;

/** After this time a page has closed: Android doesn't report it. */
const GONE_AFTER = 350;

/**
 * Defers the chosen action until the page has closed, so that it may open another page. Of two quick choices the last
 * one counts.
 */
export function useAfterClosing() {
  const pending = useRef<{ action?: Action; timer?: ReturnType<typeof setTimeout> }>({});
  useEffect(() => {
    const { current } = pending;
    return () => clearTimeout(current.timer);
  }, []);

  const run = () => {
    const { action, timer } = pending.current;
    clearTimeout(timer);
    pending.current = {};
    action?.();
  };
  const choose = (action?: Action) => {
    clearTimeout(pending.current.timer);
    pending.current = { action, timer: setTimeout(run, GONE_AFTER) };
  };
  return { choose, run };
}
