import { useEffect, useEffectEvent, useMemo } from "react";
import type { ScrollViewProps } from "react-native";
import { createHandScroll, type HandScrollListener, type HandScrollOptions } from "@/platform/hand-scroll";

/**
 * For a wheel or ruler: `<FlatList {...useHandScroll({ interval: 9, horizontal: true, onScroll, onRest })} … />` rests
 * on multiples of the interval. `onBegin` and `onRest` frame what the person does, `onScroll` hears of every move.
 */
export function useHandScroll({
  interval,
  horizontal = false,
  ...heard
}: Partial<HandScrollListener> & Partial<HandScrollOptions> & { interval: number }): ScrollViewProps {
  // Made once, so that a new value in the middle of a scroll draws nothing but itself.
  const scroll = useMemo(() => createHandScroll({ interval, horizontal }), [interval, horizontal]);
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
