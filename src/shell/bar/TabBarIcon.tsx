import { View } from "react-native";
import Animated, { interpolateColor, useAnimatedProps, useAnimatedStyle } from "react-native-reanimated";
import Svg, { Circle, Path } from "react-native-svg";
import { withUniwind } from "uniwind";
import { semanticColor } from "@/ui/theme/tokens";
import { type BarTabId, TAB_ICONS } from "./tab-icons";
import { useIconMotion } from "./use-icon-motion";

const Highlight = withUniwind(Animated.View);
const AnimatedPath = Animated.createAnimatedComponent(Path);
const AnimatedCircle = Animated.createAnimatedComponent(Circle);

const STROKE_WIDTH = 9;
const HIGHLIGHT_INACTIVE_SCALE = 0.6;
const DEGREE = Math.PI / 180;

interface TabBarIconProps {
  tabId: BarTabId;
  isActive: boolean;
  isDark: boolean;
}

/** A tab's drawing, which greets when its tab is chosen. */
export function TabBarIcon({ tabId, isActive, isDark }: TabBarIconProps) {
  const icon = TAB_ICONS[tabId];
  const { strokes, dot, inactiveHead, activeHead, motionOrigin } = icon;
  const { activeProgress, highlightProgress, rotation, lift, dotScale, headRotation } = useIconMotion(
    icon,
    isActive,
  );
  const resting = semanticColor("ink-3", isDark);
  const ink = semanticColor("ink", isDark);
  const brand = semanticColor("brand", isDark);

  const highlight = useAnimatedStyle(() => ({
    opacity: highlightProgress.get(),
    transform: [
      { scaleX: HIGHLIGHT_INACTIVE_SCALE + (1 - HIGHLIGHT_INACTIVE_SCALE) * highlightProgress.get() },
    ],
  }));
  const gesture = useAnimatedStyle(() => ({
    transform: [{ translateY: lift.get() }, { rotate: `${rotation.get()}deg` }],
  }));
  const lines = useAnimatedProps(() => ({
    stroke: interpolateColor(activeProgress.get(), [0, 1], [resting, ink]),
  }));
  const outlinedHead = useAnimatedProps(() => ({
    stroke: interpolateColor(activeProgress.get(), [0, 1], [resting, ink]),
    strokeOpacity: 1 - activeProgress.get(),
  }));
  const dotProps = useAnimatedProps(() => ({
    fill: interpolateColor(activeProgress.get(), [0, 1], [resting, brand]),
    r: (dot?.r ?? 0) * Math.max(0, dotScale.get()),
  }));
  // It grows from its lowest point and tilts about it.
  const filledHead = useAnimatedProps(() => {
    const { cx, cy, r } = activeHead ?? { cx: 0, cy: 0, r: 0 };
    const radius = r * Math.max(0, dotScale.get());
    const angle = headRotation.get() * DEGREE;
    return {
      cx: cx + radius * Math.sin(angle),
      cy: cy + r - radius * Math.cos(angle),
      r: radius,
      fillOpacity: activeProgress.get(),
    };
  });

  return (
    <View className="h-30 w-52 items-center justify-center" aria-hidden>
      <Highlight className="absolute inset-0 rounded-full bg-brand-tint" style={highlight} />
      <Animated.View style={[{ transformOrigin: `${motionOrigin.x}% ${motionOrigin.y}%` }, gesture]}>
        <Svg width={24} height={24} viewBox="0 0 100 100">
          <AnimatedPath
            d={strokes}
            fill="none"
            strokeWidth={STROKE_WIDTH}
            strokeLinecap="round"
            strokeLinejoin="round"
            animatedProps={lines}
          />
          {inactiveHead ? (
            <AnimatedCircle
              {...inactiveHead}
              fill="none"
              strokeWidth={STROKE_WIDTH}
              animatedProps={outlinedHead}
            />
          ) : null}
          {dot ? <AnimatedCircle cx={dot.cx} cy={dot.cy} animatedProps={dotProps} /> : null}
          {activeHead ? <AnimatedCircle fill={brand} animatedProps={filledHead} /> : null}
        </Svg>
      </Animated.View>
    </View>
  );
}
