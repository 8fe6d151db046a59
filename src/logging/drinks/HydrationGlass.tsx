import { useEffect, useId } from "react";
import { View } from "react-native";
import Animated, { useAnimatedProps, useSharedValue, withSpring } from "react-native-reanimated";
import Svg, { ClipPath, Defs, Ellipse, G, Line, Polygon, Rect } from "react-native-svg";
import { clamp, numberOrZero } from "@/domain/numbers";
import { useReducedMotion } from "@/platform/accessibility/reduced-motion";
import { Icon } from "@/ui/Icon";
import type { IconName } from "@/ui/icon-names";
import { useAppTheme } from "@/ui/theme/ThemeProvider";

const AnimatedRect = Animated.createAnimatedComponent(Rect);

const GLASS = "18,12 82,12 68,110 32,110";
const GLASS_LIQUID_BOTTOM = 110;
const GLASS_LIQUID_HEIGHT = 100;
const SOFT = { opacity: 0.9 };
const RISING = { damping: 14, stiffness: 120 };

interface HydrationGlassProps {
  /** How full it is, 0 to 1. */
  ratio: number;
  liquidColor: string;
  icon?: IconName;
}

/** A glass that fills up. */
export function HydrationGlass({ ratio, liquidColor, icon }: HydrationGlassProps) {
  const { palette, metric } = useAppTheme();
  const reducedMotion = useReducedMotion();
  // In browsers SVG ids are global to the page.
  const id = `glass${useId()}`;
  const target = clamp(numberOrZero(ratio), 0, 1);
  const level = useSharedValue(0);
  useEffect(() => {
    level.set(reducedMotion ? target : withSpring(target, RISING));
  }, [level, target, reducedMotion]);
  const liquidProps = useAnimatedProps(() => {
    const height = Math.max(0, GLASS_LIQUID_HEIGHT * level.get());
    return { y: GLASS_LIQUID_BOTTOM - height, height };
  });
  const { main, fill } = metric("neutral");

  return (
    <View className="h-120 w-88 items-center justify-center">
      <Svg width={88} height={120} viewBox="0 0 100 120">
        <Defs>
          <ClipPath id={id}>
            <Polygon points={GLASS} />
          </ClipPath>
        </Defs>
        <Polygon points={GLASS} fill={main} />
        <G clipPath={`url(#${id})`}>
          <AnimatedRect x={0} width={100} fill={liquidColor} animatedProps={liquidProps} />
        </G>
        <Polygon points={GLASS} fill="none" stroke={palette.divider} strokeWidth={4} strokeLinejoin="round" />
        <Ellipse cx={50} cy={12} rx={34} ry={5} fill="none" stroke={palette.divider} strokeWidth={4} />
        <Line
          x1={28}
          y1={28}
          x2={36}
          y2={96}
          stroke={fill}
          strokeWidth={3}
          strokeLinecap="round"
          opacity={0.85}
        />
      </Svg>
      {icon ? (
        <View pointerEvents="none" className="absolute inset-0 items-center justify-center">
          <Icon n={icon} s={22} color={palette["on-secondary"]} style={SOFT} />
        </View>
      ) : null}
    </View>
  );
}
