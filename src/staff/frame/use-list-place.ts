import { type RefObject, useLayoutEffect, useRef } from "react";
import type { ScrollViewProps } from "react-native";
import type { KeyboardAwareScrollViewRef } from "react-native-keyboard-controller";
import { keptPlace } from "@/platform/kept-place";

/**
 * Whoever opens something out of a long list begins at the top of its page, and finds the list again where they left it.
 * `opened` names what is open, "" is the list.
 */
export function useListPlace(
  scroller: RefObject<KeyboardAwareScrollViewRef | null>,
  opened: string,
): ScrollViewProps {
  const left = useRef(0);
  /**
   * On the way back there: a list draws its rows piece by piece. One that is shorter now never gets there, so whatever
   * somebody does in it ends the way.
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
    ...keptPlace(() => {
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
