interface Click {
  at: number;
  count: number;
}

/**
 * A browser counts the clicks at one place by itself, and gives those of keys and screen readers the number 0. A key
 * that is let go comes as the browser's own event.
 */
export function tapOf(event: UIEvent | { nativeEvent: UIEvent }): Click | null {
  const { timeStamp, detail } = "nativeEvent" in event ? event.nativeEvent : event;
  return detail > 0 ? { at: timeStamp, count: detail } : null;
}

export const isSecondOf = (_first: Click, { count }: Click): boolean => count > 1;
