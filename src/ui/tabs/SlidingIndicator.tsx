import { useEffect, useState } from "react";
import Animated, {
  useAnimatedStyle,
  useSharedValue,
  type WithTimingConfig,
  withTiming,
} from "react-native-reanimated";
import { useReducedMotion } from "@/platform/accessibility/reduced-motion";
import { isRtlLayout } from "@/platform/text/layout-direction";
import { cn, defaultRadius } from "../cn";

/** Where a tab lies in its row. */
export interface TabPlace {
  x: number;
  width: number;
}

interface SlidingIndicatorProps {
  /** The selected tab's place, once it has been measured. */
  place: TabPlace | undefined;
  rowWidth: number;
  sliding: WithTimingConfig;
  /** Its distance from the upper and the lower edge. */
  inset: number;
  className?: string;
}

/** Marks the selected tab. It slides to another one, but not to its first place. */
export function SlidingIndicator({ place, rowWidth, sliding, inset, className }: SlidingIndicatorProps) {
  const reducedMotion = useReducedMotion();
  const offset = useSharedValue(0);
  const width = useSharedValue(0);
  const [isPlaced, setIsPlaced] = useState(false);
  const x = place && (isRtlLayout ? place.x - (rowWidth - place.width) : place.x);
  const target = place?.width;

  useEffect(() => {
    if (x === undefined || target === undefined || rowWidth === 0) return;
    const slides = isPlaced && !reducedMotion;
    offset.set(slides ? withTiming(x, sliding) : x);
    width.set(slides ? withTiming(target, sliding) : target);
    setIsPlaced(true);
  }, [offset, width, x, target, rowWidth, isPlaced, reducedMotion, sliding]);

  const style = useAnimatedStyle(() => ({
    width: width.get(),
    transform: [{ translateX: offset.get() }],
  }));
  if (!place || !isPlaced) return null;
  return (
    <Animated.View
      pointerEvents="none"
      className={cn("absolute start-0 bg-m-primary", defaultRadius("rounded-full", className), className)}
      style={[{ top: inset, bottom: inset }, style]}
    />
  );
}
