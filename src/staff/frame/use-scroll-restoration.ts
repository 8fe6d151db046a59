import { type RefObject, useLayoutEffect, useRef } from "react";
import type { ScrollViewProps } from "react-native";
import type { KeyboardAwareScrollViewRef } from "react-native-keyboard-controller";
import { scrollInteractionProps } from "@/platform/scroll-interaction";

/**
 * Restores the scroll position of a long list when an item opened from it is closed. The item's own page begins at the
 * top. `opened` names the open item; "" is the list.
 */
export function useScrollRestoration(
  scroller: RefObject<KeyboardAwareScrollViewRef | null>,
  opened: string,
): ScrollViewProps {
  const left = useRef(0);
  /**
   * The position to restore. A list renders its rows in batches, so each new batch scrolls on. A list that is shorter
   * now never gets there, so any input by the user ends this.
   */
  const wanted = useRef<number | null>(null);
  const goOn = () => {
    if (wanted.current !== null) scroller.current?.scrollTo({ y: wanted.current, animated: false });
  };
  useLayoutEffect(() => {
    wanted.current = opened ? null : left.current;
    scroller.current?.scrollTo({ y: wanted.current ?? 0, animated: false });
  }, [opened, scroller]);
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
