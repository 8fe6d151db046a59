import { useEffect, useRef } from "react";
import Animated, {
  useAnimatedProps,
  useSharedValue,
  withDelay,
  withSpring,
  withTiming,
} from "react-native-reanimated";
import { Rect } from "react-native-svg";
import { CHART_HEIGHT } from "./geometry";

const AnimatedRect = Animated.createAnimatedComponent(Rect);

const STAGGER = 45;
const RISING = { damping: 15, stiffness: 170, mass: 0.7 };
const FADING = { duration: 180 };

interface AnimatedBarProps {
  index: number;
  x: number;
  width: number;
  height: number;
  color: string;
  opacity: number;
}

/** Rises from the ground, the first time a little later than the bar before it. */
export function AnimatedBar({ index, x, width, height, color, opacity }: AnimatedBarProps) {
  const shownHeight = useSharedValue(0);
  const shownOpacity = useSharedValue(opacity);
  const hasRisen = useRef(false);

  useEffect(() => {
    const rise = withSpring(height, RISING);
    shownHeight.set(hasRisen.current ? rise : withDelay(index * STAGGER, rise));
    hasRisen.current = true;
  }, [shownHeight, height, index]);
  useEffect(() => {
    shownOpacity.set(withTiming(opacity, FADING));
  }, [shownOpacity, opacity]);

  const risen = useAnimatedProps(() => {
    const now = Math.max(0, shownHeight.get());
    return {
      y: CHART_HEIGHT - now,
      height: now,
      rx: Math.min(width, now) / 2,
      fillOpacity: shownOpacity.get(),
    };
  });
  return <AnimatedRect x={x} width={width} fill={color} animatedProps={risen} />;
}
