import type { NativeScrollEvent, NativeSyntheticEvent, ScrollViewProps } from "react-native";

export interface HandScrollOptions {
  horizontal: boolean;
  /** The scroll view rests on multiples of this. */
  interval: number;
}

export interface HandScrollListener {
  onBegin: () => void;
  /** Hears of every move, also of those that the app makes itself. */
  onScroll: (offset: number, isByHand: boolean) => void;
  /**
   * A slow finger has left the view, or it has come to rest. Only then `isInPlace`: until then the phone itself moves it
   * to a multiple of the interval, which Android cuts to whole pixels.
   */
  onRest: (offset: number, isInPlace: boolean) => void;
}

export interface HandScroll {
  props: ScrollViewProps;
  listen: (listener: HandScrollListener) => () => void;
}

// Slower than this, a finger leaves the view where it is instead of flinging it on.
const STANDS_STILL = 0.05;

/** Tells what a person does with a scroll view from what the app does. */
export function createHandScroll({ horizontal, interval }: HandScrollOptions): HandScroll {
  let listener: HandScrollListener | null = null;
  let isByHand = false;
  const along = (place: { x: number; y: number }) => (horizontal ? place.x : place.y);

  const rest = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>, isInPlace: boolean) => {
    if (!isByHand) return;
    if (isInPlace) isByHand = false;
    listener?.onRest(along(nativeEvent.contentOffset), isInPlace);
  };

  return {
    listen: (next) => {
      listener = next;
      return () => {
        listener = null;
      };
    },
    props: {
      horizontal,
      snapToInterval: interval,
      decelerationRate: "fast",
      scrollEventThrottle: 16,
      onScrollBeginDrag: () => {
        // A hand that catches a fling goes on with the same scroll.
        if (isByHand) return;
        isByHand = true;
        listener?.onBegin();
      },
      onScroll: ({ nativeEvent }) => listener?.onScroll(along(nativeEvent.contentOffset), isByHand),
      onScrollEndDrag: (event) => {
        const { velocity } = event.nativeEvent;
        if (Math.abs(velocity ? along(velocity) : 0) < STANDS_STILL) rest(event, false);
      },
      onMomentumScrollEnd: (event) => rest(event, true),
    },
  };
}
