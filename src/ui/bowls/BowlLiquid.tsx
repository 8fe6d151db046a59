import { useEffect } from "react";
import Animated, { Easing, useAnimatedProps, useSharedValue, withTiming } from "react-native-reanimated";
import { Path } from "react-native-svg";
import { liquidLevel, liquidPath, sloshAngle } from "./bowl-shapes";
import type { BowlLoopClock } from "./use-bowl-loop-clock";

const AnimatedPath = Animated.createAnimatedComponent(Path);
const RISING = { duration: 600, easing: Easing.out(Easing.cubic) };

interface BowlLiquidProps {
  color: string;
  share: number;
  index: number;
  isSloshing: boolean;
  /** Only while things may move. */
  clock: BowlLoopClock | undefined;
}

/** Drawn by the animation thread alone. */
export function BowlLiquid({ color, share, index, isSloshing, clock }: BowlLiquidProps) {
  const target = liquidLevel(share);
  const level = useSharedValue(target);
  const moves = clock !== undefined;
  useEffect(() => {
    level.set(moves ? withTiming(target, RISING) : target);
  }, [level, target, moves]);
  const still = useSharedValue(0);
  const seconds = clock?.clockSeconds ?? still;
  const tilts = moves && isSloshing;
  const liquid = useAnimatedProps(() => ({
    d: liquidPath(level.get(), tilts ? sloshAngle(seconds.get(), index) : 0),
  }));
  return <AnimatedPath fill={color} animatedProps={liquid} />;
}
