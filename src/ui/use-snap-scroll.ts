import { useEffect, useEffectEvent, useMemo } from "react";
import type { ScrollViewProps } from "react-native";
import {
  createSnapScroll,
  type SnapScrollListener,
  type SnapScrollOptions,
} from "@/platform/touch/snap-scroll";

/**
 * For a wheel or ruler: `<FlatList {...useSnapScroll({ interval: 9, horizontal: true, onScroll, onRest })} … />` snaps
 * to multiples of the interval. `onBegin` and `onRest` mark the beginning and end of a scroll by hand, `onScroll` is
 * called for every move.
 */
export function useSnapScroll({
  interval,
  horizontal = false,
  ...heard
}: Partial<SnapScrollListener> & Partial<SnapScrollOptions> & { interval: number }): ScrollViewProps {
  // Memoised, so that a new value during a scroll doesn't rerender the list.
  const scroll = useMemo(() => createSnapScroll({ interval, horizontal }), [interval, horizontal]);
  const onBegin = useEffectEvent(() => heard.onBegin?.());
  const onScroll = useEffectEvent((offset: number, isByHand: boolean) => heard.onScroll?.(offset, isByHand));
  const onRest = useEffectEvent((offset: number, isInPlace: boolean) => heard.onRest?.(offset, isInPlace));
  useEffect(
    () =>
      scroll.listen({
        onBegin: () => onBegin(),
        onScroll: (offset, isByHand) => onScroll(offset, isByHand),
        onRest: (offset, isInPlace) => onRest(offset, isInPlace),
      }),
    [scroll],
  );
  return scroll.props;
}
