import { useState } from "react";

interface Opened<Value> {
  /** The current value; while closing still the last one. */
  shown: Value | null;
  /** Incremented with each opening: as a form's `key` it remounts the form. */
  opening: number;
}

/**
 * State of something that opens with a value, such as a record or just `true`, and closes without one. A form that is
 * remounted for each opening, and passes its callbacks to `mutate`, gets no response that belongs to an earlier one:
 *
 *     const { shown, opening } = useRetainedValue(day);
 *     return shown && <RenameForm key={opening} open={day !== null} day={shown} onClose={onClose} />;
 *
 * Pass the record itself: an object created during rendering would rerender endlessly.
 */
export function useRetainedValue<Value>(value: Value | null | undefined | false): Opened<Value> {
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
