import { useEffect, useState } from "react";

/**
 * A value that follows the given one once that has stayed the same for a while. Values are compared by identity: a
 * new object with the same content starts the wait anew.
 */
export function useDebouncedValue<Value>(value: Value, delayMs = 300): Value {
  const [settled, setSettled] = useState(() => value);
  useEffect(() => {
    const timer = setTimeout(() => setSettled(() => value), delayMs);
    return () => clearTimeout(timer);
  }, [value, delayMs]);
  return settled;
}
