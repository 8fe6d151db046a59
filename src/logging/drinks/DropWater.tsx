import { useEffect, useId } from "react";
import Animated, {
  cancelAnimation,
  Easing,
  useAnimatedProps,
  useSharedValue,
  withRepeat,
  withSpring,
  withTiming,
} from "react-native-reanimated";
import Svg, { ClipPath, Defs, G, LinearGradient, Path, Stop } from "react-native-svg";
import { useReducedMotion } from "@/platform/accessibility/reduced-motion";
import { withAlpha } from "@/ui/theme/color-math";
import { useIsDark } from "@/ui/theme/ThemeProvider";
import { DROP_HEIGHT, DROP_OUTLINE, DROP_WIDTH, wavePath } from "./water-shapes";

const AnimatedPath = Animated.createAnimatedComponent(Path);

const RISING = { damping: 16, stiffness: 90 };
const WAVE = { duration: 2600, easing: Easing.linear };
/** The upper layer's wave runs ahead of the lower one's. */
const PHASE_LEAD = 0.35;

/** Animates to the target level, at first from empty. */
function useLevel(target: number, reducedMotion: boolean) {
  const level = useSharedValue(0);
  useEffect(() => {
    level.set(reducedMotion ? target : withSpring(target, RISING));
  }, [level, target, reducedMotion]);
  return level;
}

/** Runs from 0 to 1 repeatedly, until the drop is unmounted. */
function useWavePhase(reducedMotion: boolean) {
  const phase = useSharedValue(0);
  useEffect(() => {
    if (reducedMotion) return;
    phase.set(0);
    phase.set(withRepeat(withTiming(1, WAVE), -1));
    return () => cancelAnimation(phase);
  }, [phase, reducedMotion]);
  return phase;
}

export interface DropWaterProps {
  /** Parts of the goal. */
  today: number;
  total: number;
  color: string;
  width: number;
  height: number;
}

/** A drop with the water of the day, and above it, lighter, what is about to be added. */
export function DropWater({ today, total, color, width, height }: DropWaterProps) {
  const isDark = useIsDark();
  const reducedMotion = useReducedMotion();
  // In browsers SVG ids are global to the page.
  const id = useId();
  const todayLevel = useLevel(today, reducedMotion);
  const totalLevel = useLevel(total, reducedMotion);
  const phase = useWavePhase(reducedMotion);
  const todayProps = useAnimatedProps(() => ({ d: wavePath(todayLevel.get(), phase.get(), 0) }));
  const totalProps = useAnimatedProps(() => ({ d: wavePath(totalLevel.get(), phase.get(), PHASE_LEAD) }));

  return (
    <Svg width={width} height={height} viewBox={`0 0 ${DROP_WIDTH} ${DROP_HEIGHT}`}>
      <Defs>
        <LinearGradient id={`glass${id}`} x1="0" y1="0" x2="0" y2="1">
          <Stop offset="0" stopColor={color} stopOpacity={isDark ? 0.1 : 0.08} />
          <Stop offset="1" stopColor={color} stopOpacity={isDark ? 0.24 : 0.2} />
        </LinearGradient>
        <ClipPath id={`drop${id}`}>
          <Path d={DROP_OUTLINE} />
        </ClipPath>
      </Defs>
      <Path d={DROP_OUTLINE} fill={`url(#glass${id})`} />
      <G clipPath={`url(#drop${id})`}>
        <AnimatedPath fill={withAlpha(color, 0.45)} animatedProps={totalProps} />
        <AnimatedPath fill={color} animatedProps={todayProps} />
      </G>
    </Svg>
  );
}
