import { type ReactNode, useEffect, useState } from "react";
import Animated, {
  cancelAnimation,
  useAnimatedStyle,
  useSharedValue,
  withSpring,
  withTiming,
} from "react-native-reanimated";
import { scheduleOnRN } from "react-native-worklets";
import { subscribeToVisibility } from "@/platform/lifecycle/visibility";

export interface SheetStepTransitionProps {
  /** The horizontal offset at which the step starts, positive to the right; with 0 it only fades in. */
  slideDistance: number;
  className?: string;
  children: ReactNode;
}

const SPRING = { damping: 24, stiffness: 260, mass: 0.8 };
const FADE = { duration: 180 };
const AT_REST = { opacity: 1, transform: [{ translateX: 0 }] };

/** Animates a step in. Each step needs a `key` of its own. */
export function SheetStepTransition({ slideDistance, className, children }: SheetStepTransitionProps) {
  const [from] = useState(slideDistance);
  const [isAtRest, setIsAtRest] = useState(false);
  const progress = useSharedValue(0);

  useEffect(() => {
    const rest = () => setIsAtRest(true);
    const end = (finished?: boolean) => {
      "worklet";
      if (finished) scheduleOnRN(rest);
    };
    progress.set(from === 0 ? withTiming(1, FADE, end) : withSpring(1, SPRING, end));
    // Ends the animation when the app is hidden or shown again: a suspended one would leave the step half transparent.
    const unsubscribe = subscribeToVisibility(() => {
      cancelAnimation(progress);
      progress.set(1);
    });
    return () => {
      unsubscribe();
      cancelAnimation(progress);
    };
  }, [from, progress]);

  const moving = useAnimatedStyle(() => ({
    opacity: 0.2 + 0.8 * Math.min(1, progress.get()),
    transform: [{ translateX: (1 - progress.get()) * from }],
  }));

  return (
    <Animated.View className={className} style={isAtRest ? AT_REST : moving}>
      {children}
    </Animated.View>
  );
}
