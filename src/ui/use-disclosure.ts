import { useEffect, useRef, useState } from "react";

interface Opening<Value> {
  /** What was opened: a record, the name of a sheet, or just `true`. */
  opened: Value | null;
  isOpen: boolean;
  open: (value: Value) => void;
  /** Closes only the opening that it was rendered with. False if that is no longer the current one. */
  close: () => boolean;
}

/**
 * State of something that opens with a value. Each `close` belongs to the opening that it was rendered with, so that a
 * late response never closes a later one:
 *
 *     const { opened, open, close } = useDisclosure<Food>();
 *     return <AmountSheet food={opened} onClose={close} />;
 *
 * After an `await`, the caller still has the `close` of the tap, through props too. An `onSuccess` given to a write's
 * hook, and `useStableCallback`, have the newest one instead: don't close from there.
 */
export function useDisclosure<Value = true>(): Opening<Value> {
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
