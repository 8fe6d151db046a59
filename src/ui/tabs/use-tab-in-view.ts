import { useEffect, useRef, useState } from "react";
import type { LayoutChangeEvent, LayoutRectangle, ScrollView } from "react-native";
import { tabOffset } from "./UnderlineTabs";

/** The space kept before the selected tab when the strip scrolls to it. */
const MARGIN = 40;

/** Scrolls a strip of tabs to the selected one, also when tabs were added or taken out. */
export function useTabInView<Tab extends string | number>(selected: Tab, count: number) {
  const ref = useRef<ScrollView>(null);
  const places = useRef(new Map<Tab, LayoutRectangle>());
  const wasPlaced = useRef(false);
  const [viewWidth, setViewWidth] = useState(0);
  const [contentWidth, setContentWidth] = useState(0);

  // biome-ignore lint/correctness/useExhaustiveDependencies: another number of tabs moves the strip as well
  useEffect(() => {
    const place = places.current.get(selected);
    if (!place || viewWidth === 0 || contentWidth === 0) return;
    const x = tabOffset(place, viewWidth, contentWidth, MARGIN);
    ref.current?.scrollTo({ x, animated: wasPlaced.current });
    wasPlaced.current = true;
  }, [selected, count, viewWidth, contentWidth]);

  return {
    strip: {
      ref,
      onLayout: ({ nativeEvent }: LayoutChangeEvent) => setViewWidth(nativeEvent.layout.width),
      onContentSizeChange: setContentWidth,
    },
    /** For the tab's `onLayout`. */
    measure:
      (tab: Tab) =>
      ({ nativeEvent }: LayoutChangeEvent) =>
        void places.current.set(tab, nativeEvent.layout),
  };
}
