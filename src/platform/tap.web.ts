interface Click {
  at: number;
  count: number;
}

/** A browser counts the clicks at one place by itself, and gives those of keys and screen readers the number 0. */
export function tapOf({ nativeEvent }: { nativeEvent: UIEvent }): Click | null {
  const { timeStamp, detail } = nativeEvent;
  return detail > 0 ? { at: timeStamp, count: detail } : null;
}

export const isSecondOf = (_first: Click, { count }: Click): boolean => count > 1;
