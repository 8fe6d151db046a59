import { useEffect } from "react";
import Animated, {
  cancelAnimation,
  Easing,
  ReduceMotion,
  useAnimatedStyle,
  useSharedValue,
  withDelay,
  withRepeat,
  withSequence,
  withTiming,
} from "react-native-reanimated";
import { Icon } from "@/ui/Icon";
import type { FabMenuItem } from "./use-fab-menu-items";

type Range = readonly [from: number, to: number];

interface BubbleMotion {
  cycleMs: number;
  pauseMs?: number;
  rotate?: Range;
  translateX?: Range;
  translateY?: Range;
  scale?: Range;
  scaleY?: Range;
}

const OTHER: BubbleMotion = { cycleMs: 1000, scale: [1, 1.1] };

/** A runner jogs, a fork digs in, a drop wobbles: what each icon does while it waits to be chosen. */
const BUBBLE_MOTIONS: Readonly<Record<string, BubbleMotion>> = {
  activity: { cycleMs: 520, rotate: [-10, 10], translateX: [-2, 2] },
  food: { cycleMs: 1200, rotate: [-14, 14], pauseMs: 500 },
  water: { cycleMs: 900, translateY: [-3, 3], scaleY: [1.06, 0.94] },
  weight: { cycleMs: 1100, rotate: [-6, 6], translateY: [-1.5, 1.5] },
  messages: { cycleMs: 900, scale: [1, 1.12] },
};

const REST = 0.5;
const NO_SHIFT: Range = [0, 0];
const SAME_SIZE: Range = [1, 1];
const CALM = { duration: 120, reduceMotion: ReduceMotion.Never };
const SWAY = Easing.inOut(Easing.sin);

/** One way there and back from the middle, then the pause. */
const swing = ({ cycleMs, pauseMs = 0 }: BubbleMotion) =>
  withSequence(
    withTiming(1, { duration: cycleMs / 4, easing: SWAY }),
    withTiming(0, { duration: cycleMs / 2, easing: SWAY }),
    withTiming(REST, { duration: cycleMs / 4, easing: SWAY }),
    withDelay(pauseMs, withTiming(REST, { duration: 0 })),
  );

interface BubbleIconProps {
  item: FabMenuItem;
  moves: boolean;
  startsAfter: number;
}

export function BubbleIcon({ item, moves, startsAfter }: BubbleIconProps) {
  const { id, icon, inkClassName } = item;
  const motion = BUBBLE_MOTIONS[id] ?? OTHER;
  const phase = useSharedValue(REST);

  useEffect(() => {
    if (!moves) {
      phase.set(withTiming(REST, CALM));
      return;
    }
    phase.set(withDelay(startsAfter, withRepeat(swing(motion), -1), ReduceMotion.Never));
    return () => cancelAnimation(phase);
  }, [moves, startsAfter, motion, phase]);

  const style = useAnimatedStyle(() => {
    const at = ([from, to]: Range) => from + (to - from) * phase.get();
    return {
      transform: [
        { translateX: at(motion.translateX ?? NO_SHIFT) },
        { translateY: at(motion.translateY ?? NO_SHIFT) },
        { rotate: `${at(motion.rotate ?? NO_SHIFT)}deg` },
        { scale: at(motion.scale ?? SAME_SIZE) },
        { scaleY: at(motion.scaleY ?? SAME_SIZE) },
      ],
    };
  });
  return (
    <Animated.View style={style}>
      <Icon n={icon} s={22} className={inkClassName} />
    </Animated.View>
  );
}
