import { useEffect, useState } from "react";
import type { LayoutChangeEvent } from "react-native";

const SEEN_AFTER_MS = 300;

/** Every text begins with an empty one: after an empty list, only an exact match counts as unmoved. */
const isUnmoved = (place: string, earlier: string): boolean =>
  earlier ? place.startsWith(earlier) : place === earlier;

/**
 * The `pointerEvents` of content that appears or moves by itself: touches are ignored until it has been visible for a
 * moment. `place` identifies its position, such as the ids of the rows up to it; text appended to it doesn't count as a
 * move.
 */
export function usePointerEventsOnceSeen(place = "", seenAfterMs = SEEN_AFTER_MS): "auto" | "none" {
  const [seen, setSeen] = useState<string | null>(null);
  const [timed, setTimed] = useState(place);
  // Text appended before the timer fires doesn't restart it: otherwise visible rows would wait for each further page.
  if (timed !== place && (timed === seen || !isUnmoved(place, timed))) setTimed(place);
  useEffect(() => {
    const timer = setTimeout(() => setSeen(timed), seenAfterMs);
    return () => clearTimeout(timer);
  }, [timed, seenAfterMs]);
  return seen !== null && isUnmoved(place, seen) ? "auto" : "none";
}

/** The same for a page whose rows load one after the other, and push down destructive buttons. */
export function usePointerEventsOnceStill() {
  const [height, setHeight] = useState(0);
  return {
    pointerEvents: usePointerEventsOnceSeen(`${height} high`),
    onLayout: ({ nativeEvent }: LayoutChangeEvent) => setHeight(nativeEvent.layout.height),
  };
}
