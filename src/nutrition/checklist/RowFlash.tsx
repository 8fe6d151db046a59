import { useEffect, useRef } from "react";
import Animated, {
  useAnimatedStyle,
  useSharedValue,
  withDelay,
  withSequence,
  withTiming,
} from "react-native-reanimated";
import { useReducedMotion } from "@/platform/accessibility/reduced-motion";

const IN = { duration: 140 };
const HOLD_MS = 260;
const OUT = { duration: 420 };

/** Lights a row up for a moment when its food becomes eaten. */
export function RowFlash({ isChecked }: { isChecked: boolean }) {
  const reducedMotion = useReducedMotion();
  const opacity = useSharedValue(0);
  const wasChecked = useRef(isChecked);
  useEffect(() => {
    const isNew = isChecked && !wasChecked.current;
    wasChecked.current = isChecked;
    if (isNew && !reducedMotion)
      opacity.set(withSequence(withTiming(1, IN), withDelay(HOLD_MS, withTiming(0, OUT))));
  }, [opacity, isChecked, reducedMotion]);
  const shown = useAnimatedStyle(() => ({ opacity: opacity.get() }));
  return (
    <Animated.View pointerEvents="none" className="absolute inset-0 rounded-10 bg-success/16" style={shown} />
  );
}
