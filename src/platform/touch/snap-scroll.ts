import type { NativeScrollEvent, NativeSyntheticEvent, ScrollViewProps } from "react-native";

export interface SnapScrollOptions {
  horizontal: boolean;
  /** The scroll view rests on multiples of this. */
  interval: number;
}

export interface SnapScrollListener {
  onBegin: () => void;
  /** Called for every scroll, also for the app's own. */
  onScroll: (offset: number, isByHand: boolean) => void;
  /**
   * A slow finger has left the view, or it has come to rest. Only then `isInPlace`: before, the phone still snaps it to
   * a multiple of the interval, which Android truncates to whole pixels.
   */
  onRest: (offset: number, isInPlace: boolean) => void;
}

export interface SnapScroll {
  props: ScrollViewProps;
  listen: (listener: SnapScrollListener) => () => void;
}

// Slower than this, a finger leaves the view where it is instead of flinging it on.
const STANDS_STILL = 0.05;

/** Tells the user's scrolling from the app's own. */
export function createSnapScroll({ horizontal, interval }: SnapScrollOptions): SnapScroll {
  let listener: SnapScrollListener | null = null;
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
        // A finger that stops a fling continues the same scroll.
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
