import { useEffect } from "react";
import Animated, {
  Easing,
  type SharedValue,
  useAnimatedProps,
  useSharedValue,
  withTiming,
} from "react-native-reanimated";
import { Path } from "react-native-svg";
import { liquidLevel, liquidPath, sloshAngle } from "./bowl-shapes";
import type { BowlLoopClock } from "./use-bowl-loop-clock";

const AnimatedPath = Animated.createAnimatedComponent(Path);
const RISING = { duration: 600, easing: Easing.out(Easing.cubic) };

/**
 * The animated level of the liquid. It is kept in the bowl, because an empty one doesn't render `BowlLiquid`, and the
 * first liquid has to rise, too.
 */
export function useLiquidLevel(share: number, moves: boolean): SharedValue<number> {
  const target = liquidLevel(share);
  const level = useSharedValue(target);
  useEffect(() => {
    level.set(moves ? withTiming(target, RISING) : target);
  }, [level, target, moves]);
  return level;
}

interface BowlLiquidProps {
  color: string;
  level: SharedValue<number>;
  index: number;
  isSloshing: boolean;
  /** Undefined if the bowl must not move. */
  clock: BowlLoopClock | undefined;
}

/** Animated on the UI thread, without rerendering. */
export function BowlLiquid({ color, level, index, isSloshing, clock }: BowlLiquidProps) {
  const still = useSharedValue(0);
  const seconds = clock?.clockSeconds ?? still;
  const tilts = clock !== undefined && isSloshing;
  const liquid = useAnimatedProps(() => ({
    d: liquidPath(level.get(), tilts ? sloshAngle(seconds.get(), index) : 0),
  }));
  return <AnimatedPath fill={color} animatedProps={liquid} />;
}
