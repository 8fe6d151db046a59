import { createContext, useContext, useEffect, useEffectEvent, useState } from "react";
import type { ScrollViewProps } from "react-native";

/** How many points before the end of the content the listeners are called. */
const NEAR = 600;

/** Tracks a scroller's position and calls its listeners near the end. */
function createEndWatch() {
  const listeners = new Set<() => void>();
  const position = { offset: 0, height: 0, content: 0 };
  return {
    update(changes: Partial<typeof position>) {
      Object.assign(position, changes);
      const left = position.content - position.offset - position.height;
      if (position.height > 0 && left < NEAR) for (const listener of [...listeners]) listener();
    },
    listen(listener: () => void) {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
  };
}

const ScrollEndContext = createContext<ReturnType<typeof createEndWatch> | null>(null);

/** Props for a scroller that notifies its content near its end, see `useNearScrollEnd`. */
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
      watch.update({
        offset: contentOffset.y,
        height: layoutMeasurement.height,
        content: contentSize.height,
      });
      onScroll?.(event);
    },
    onLayout: (event) => {
      watch.update({ height: event.nativeEvent.layout.height });
      onLayout?.(event);
    },
    onContentSizeChange: (width, height) => {
      watch.update({ content: height });
      onContentSizeChange?.(width, height);
    },
    children: <ScrollEndContext value={watch}>{children}</ScrollEndContext>,
  };
}

/** Calls `listener` near the end of the enclosing scroller, and again after each scroll or resize there. */
export function useNearScrollEnd(listener: () => void): void {
  const watch = useContext(ScrollEndContext);
  const call = useEffectEvent(listener);
  useEffect(() => watch?.listen(() => call()), [watch]);
}

const ROWS_AT_ONCE = 20;

/**
 * Incremental rendering of a long list: how many rows to draw so far, with more each time the end comes near. Restarts
 * for another `listName`. Several lists below each other divide the number among them, from the top.
 */
export function useIncrementalRowCount(total: number, listName = "", atOnce = ROWS_AT_ONCE): number {
  const isWatched = useContext(ScrollEndContext) !== null;
  const [drawn, setDrawn] = useState({ listName, count: atOnce });
  const count = drawn.listName === listName ? drawn.count : atOnce;
  useNearScrollEnd(() => {
    if (count < total) setDrawn({ listName, count: count + atOnce });
  });
  return isWatched ? Math.min(count, total) : total;
}
