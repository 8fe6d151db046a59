import { useEffect, useId } from "react";
import { View } from "react-native";
import Animated, {
  useAnimatedProps,
  useAnimatedStyle,
  useSharedValue,
  withSequence,
  withSpring,
  withTiming,
} from "react-native-reanimated";
import Svg, { ClipPath, Defs, G, Path, Rect } from "react-native-svg";
import { useReducedMotion } from "@/platform/accessibility/reduced-motion";
import { Icon } from "@/ui/Icon";
import { withAlpha } from "@/ui/theme/color-math";
import { useIsDark } from "@/ui/theme/ThemeProvider";
import { semanticColor } from "@/ui/theme/tokens";

const AnimatedRect = Animated.createAnimatedComponent(Rect);

const WIDTH = 40;
const HEIGHT = 52;
const BOTTOM = 50;
const DEPTH = 48;
const OUTLINE = "M 2 2 L 38 2 L 33 50 L 7 50 Z";
const POP = { duration: 110 };
export const WATER_SPRING = { damping: 14, stiffness: 120 };

interface WaterGlassProps {
  /** 1 is full. */
  fillShare: number;
  /** The glass jumps a little with each new number. */
  popCount: number;
}

/** A small glass that fills with the day's water. */
export function WaterGlass({ fillShare, popCount }: WaterGlassProps) {
  const isDark = useIsDark();
  const reducedMotion = useReducedMotion();
  // In a browser, ids in an SVG are global, and other tabs stay mounted: each glass needs an id of its own.
  const clipId = `waterGlass${useId()}`;
  const level = useSharedValue(fillShare);
  const scale = useSharedValue(1);
  useEffect(() => {
    level.set(reducedMotion ? fillShare : withSpring(fillShare, WATER_SPRING));
  }, [level, fillShare, reducedMotion]);
  useEffect(() => {
    if (popCount > 0 && !reducedMotion) scale.set(withSequence(withTiming(1.12, POP), withTiming(1, POP)));
  }, [scale, popCount, reducedMotion]);

  const waterProps = useAnimatedProps(() => {
    const height = DEPTH * Math.min(1, Math.max(0, level.get()));
    return { y: BOTTOM - height, height };
  });
  const popped = useAnimatedStyle(() => ({ transform: [{ scale: scale.get() }] }));
  const water = semanticColor("water", isDark);

  return (
    <Animated.View style={[{ width: WIDTH, height: HEIGHT }, popped]}>
      <Svg width={WIDTH} height={HEIGHT}>
        <Defs>
          <ClipPath id={clipId}>
            <Path d={OUTLINE} />
          </ClipPath>
        </Defs>
        <Path d={OUTLINE} fill={withAlpha(water, 0.12)} />
        <G clipPath={`url(#${clipId})`}>
          <AnimatedRect x={0} width={WIDTH} fill={water} animatedProps={waterProps} />
        </G>
        <Path d={OUTLINE} fill="none" stroke={water} strokeWidth={2} strokeLinejoin="round" />
      </Svg>
      <View pointerEvents="none" className="absolute inset-0 items-center justify-center">
        <Icon n="ph-plus" s={16} color={semanticColor(fillShare > 0.5 ? "on-brand" : "ink", isDark)} />
      </View>
    </Animated.View>
  );
}
