import { useEffect, useRef } from "react";

type Action = () => void;

/** Android doesn't tell when a page has gone. By then it has. */
const GONE_AFTER = 350;

/**
 * Holds back what was chosen on a page until the page has gone, so that the action may open another one.
 * Of two quick choices the later one counts.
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
