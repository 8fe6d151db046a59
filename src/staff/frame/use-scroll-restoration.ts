import { useEffectEvent, useLayoutEffect, useRef } from "react";
import type { ScrollViewProps } from "react-native";
import { scrollInteractionProps } from "@/platform/touch/scroll-interaction";

/**
 * Restores the scroll position of a long list when an item opened from it is closed. The item's own page begins at the
 * top. `opened` names the open item; "" is the list.
 */
export function useScrollRestoration(scrollTo: (y: number) => void, opened: string): ScrollViewProps {
  const left = useRef(0);
  /**
   * The position to restore. A list renders its rows in batches, so each new batch scrolls on. A list that is shorter
   * now never gets there, so any input by the user ends this.
   */
  const wanted = useRef<number | null>(null);
  const goOn = () => {
    if (wanted.current !== null) scrollTo(wanted.current);
  };
  const begin = useEffectEvent(() => scrollTo(wanted.current ?? 0));
  useLayoutEffect(() => {
    wanted.current = opened ? null : left.current;
    begin();
  }, [opened]);
  return {
    ...scrollInteractionProps(() => {
      wanted.current = null;
    }),
    onContentSizeChange: goOn,
    onScroll: ({ nativeEvent: { contentOffset } }) => {
      if (opened || contentOffset.y < (wanted.current ?? 0) - 1) return;
      wanted.current = null;
      left.current = contentOffset.y;
    },
  };
}
