import { useEffect, useRef, useState } from "react";

interface Opening<Value> {
  /** What was opened: a record, the name of a sheet, or just `true`. */
  opened: Value | null;
  isOpen: boolean;
  open: (value: Value) => void;
  /** Closes the opening that it was drawn with, and no later one. False when somebody has gone on since. */
  close: () => boolean;
}

/**
 * What is open: a new object for each opening. `close` takes away the one that it was drawn with, so that an answer that
 * comes late closes what it belongs to, and never what was opened since:
 *
 *     const { opened, open, close } = useOpening<Food>();
 *     return <AmountSheet food={opened} onClose={close} />;
 *
 * Whoever calls it after an `await` holds the one of the tap, through props too. An `onSuccess` given to a write's hook,
 * and `useSteadyCallback`, hold the newest instead: nothing is closed from there.
 */
export function useOpening<Value = true>(): Opening<Value> {
  const [opening, setOpening] = useState<{ value: Value } | null>(null);
  const latest = useRef(opening);
  const isHere = useRef(false);
  useEffect(() => {
    isHere.current = true;
    return () => {
      isHere.current = false;
    };
  }, []);
  const show = (next: typeof opening) => {
    latest.current = next;
    setOpening(next);
  };
  return {
    opened: opening?.value ?? null,
    isOpen: opening !== null,
    open: (value) => show({ value }),
    close: () => {
      if (!isHere.current || latest.current !== opening) return false;
      if (opening) show(null);
      return true;
    },
  };
}
