import { createContext, useContext, useEffect, useEffectEvent, useState } from "react";
import type { ScrollViewProps } from "react-native";

/** So many points before the end of what scrolls, more of it is wanted. */
const NEAR = 600;

/** Knows how much of a scrolled content is still to come, and tells when that isn't much. */
function createEndWatch() {
  const listeners = new Set<() => void>();
  const known = { offset: 0, height: 0, content: 0 };
  return {
    learn(news: Partial<typeof known>) {
      Object.assign(known, news);
      const left = known.content - known.offset - known.height;
      if (known.height > 0 && left < NEAR) for (const listener of [...listeners]) listener();
    },
    listen(listener: () => void) {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
  };
}

const ScrollEndContext = createContext<ReturnType<typeof createEndWatch> | null>(null);

/** The props of a scroller that tells what it holds when its end comes near. */
export function useScrollEnd({
  onScroll,
  onLayout,
  onContentSizeChange,
  children,
  ...rest
}: ScrollViewProps): ScrollViewProps {
  const [watch] = useState(createEndWatch);
  return {
    scrollEventThrottle: 200,
    ...rest,
    onScroll: (event) => {
      const { contentOffset, layoutMeasurement, contentSize } = event.nativeEvent;
      watch.learn({
        offset: contentOffset.y,
        height: layoutMeasurement.height,
        content: contentSize.height,
      });
      onScroll?.(event);
    },
    onLayout: (event) => {
      watch.learn({ height: event.nativeEvent.layout.height });
      onLayout?.(event);
    },
    onContentSizeChange: (width, height) => {
      watch.learn({ content: height });
      onContentSizeChange?.(width, height);
    },
    children: <ScrollEndContext value={watch}>{children}</ScrollEndContext>,
  };
}

/** Calls when the end of the scroller around comes near, and again whenever it still is after a move. */
export function useNearScrollEnd(listener: () => void): void {
  const watch = useContext(ScrollEndContext);
  const call = useEffectEvent(listener);
  useEffect(() => watch?.listen(() => call()), [watch]);
}

const ROWS_AT_ONCE = 20;

/**
 * How many rows of a long list to draw by now: more of them each time the end of what is drawn comes near. Another
 * list, by its name, begins anew. Several lists below each other share the number from the top on.
 */
export function useRowsInReach(total: number, listName = "", atOnce = ROWS_AT_ONCE): number {
  const isWatched = useContext(ScrollEndContext) !== null;
  const [drawn, setDrawn] = useState({ listName, count: atOnce });
  const count = drawn.listName === listName ? drawn.count : atOnce;
  useNearScrollEnd(() => {
    if (count < total) setDrawn({ listName, count: count + atOnce });
  });
  return isWatched ? Math.min(count, total) : total;
}
