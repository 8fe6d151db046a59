import { useState } from "react";

interface Opened<Value> {
  /** What is shown: on its way out still the last value. */
  shown: Value | null;
  /** Grows with each opening: as the key of a form it gives every opening a new one. */
  opening: number;
}

/**
 * For what opens with a value and closes without one: a record to edit, or just `true`. A form that is made anew for
 * each opening, and hands its callbacks to `mutate`, hears no answer that belongs to an earlier one:
 *
 *     const { shown, opening } = useOpened(day);
 *     return shown && <RenameForm key={opening} open={day !== null} day={shown} onClose={onClose} />;
 *
 * Give it the record itself, not an object made on the spot.
 */
export function useOpened<Value>(value: Value | null | undefined | false): Opened<Value> {
  const isOpen = Boolean(value);
  const [last, setLast] = useState<Opened<Value> & { isOpen: boolean }>({
    isOpen: false,
    shown: null,
    opening: 0,
  });
  if (last.isOpen === isOpen && (!isOpen || last.shown === value)) return last;
  const next = {
    isOpen,
    shown: value || last.shown,
    opening: last.opening + (isOpen && !last.isOpen ? 1 : 0),
  };
  setLast(next);
  return next;
}
