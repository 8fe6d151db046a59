import { useEffect, useState } from "react";
import type { LayoutChangeEvent } from "react-native";

const SEEN_AFTER_MS = 300;

/**
 * The `pointerEvents` of what comes or moves under a finger by itself: it hears touches once somebody can have seen
 * where it is. `place` tells where that is, such as the ids of the rows up to it; one that only grows moves nothing.
 */
export function useTouchesOnceSeen(place = "", seenAfterMs = SEEN_AFTER_MS): "auto" | "none" {
  const [seen, setSeen] = useState<string | null>(null);
  useEffect(() => {
    const timer = setTimeout(() => setSeen(place), seenAfterMs);
    return () => clearTimeout(timer);
  }, [place, seenAfterMs]);
  // Every text begins with an empty one: after an empty list, only an exact match counts as unmoved.
  const isAsSeen = seen ? place.startsWith(seen) : place === seen;
  return isAsSeen ? "auto" : "none";
}

/** The same for a page whose rows come late, one after the other, and push down what ends something. */
export function useTouchesOnceStill() {
  const [height, setHeight] = useState(0);
  return {
    pointerEvents: useTouchesOnceSeen(`${height} high`),
    onLayout: ({ nativeEvent }: LayoutChangeEvent) => setHeight(nativeEvent.layout.height),
  };
}
