import { StyleSheet, View } from "react-native";
import Animated, { useAnimatedProps, useAnimatedStyle } from "react-native-reanimated";
import Svg, { Circle, Path } from "react-native-svg";
import { withUniwind } from "uniwind";
import { semanticColor } from "@/ui/theme/tokens";
import { type BarTabId, TAB_ICONS } from "./tab-icons";
import { useFadeOver } from "./use-fade-over";
import { useIconMotion } from "./use-icon-motion";

const Highlight = withUniwind(Animated.View);
const AnimatedCircle = Animated.createAnimatedComponent(Circle);

const HIGHLIGHT_INACTIVE_SCALE = 0.6;
const CANVAS = { width: 24, height: 24, viewBox: "0 0 100 100" };
const LINE = { fill: "none", strokeWidth: 9, strokeLinecap: "round", strokeLinejoin: "round" } as const;
const DEGREE = Math.PI / 180;

interface TabBarIconProps {
  tabId: BarTabId;
  isActive: boolean;
  isDark: boolean;
}

/** A tab's icon, which is animated when its tab is chosen. */
export function TabBarIcon({ tabId, isActive, isDark }: TabBarIconProps) {
  const icon = TAB_ICONS[tabId];
  const { strokes, dot, inactiveHead, activeHead, motionOrigin } = icon;
  const { activeProgress, highlightProgress, rotation, lift, dotScale, headRotation } = useIconMotion(
    icon,
    isActive,
  );
  const { below, above } = useFadeOver(activeProgress);
  const resting = semanticColor("ink-3", isDark);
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
  const dotProps = useAnimatedProps(() => ({ r: (dot?.r ?? 0) * Math.max(0, dotScale.get()) }));
  const outlinedHead = useAnimatedProps(() => ({ strokeOpacity: 1 - activeProgress.get() }));
  // It grows from its lowest point and tilts about it.
  const filledHead = useAnimatedProps(() => {
    const { cx, cy, r } = activeHead ?? { cx: 0, cy: 0, r: 0 };
    const radius = r * Math.max(0, dotScale.get());
    const angle = headRotation.get() * DEGREE;
    return { cx: cx + radius * Math.sin(angle), cy: cy + r - radius * Math.cos(angle), r: radius };
  });

  return (
    <View className="h-30 w-52 items-center justify-center" aria-hidden>
      <Highlight className="absolute inset-0 rounded-full bg-brand-tint" style={highlight} />
      <Animated.View style={[{ transformOrigin: `${motionOrigin.x}% ${motionOrigin.y}%` }, gesture]}>
        <Animated.View style={below}>
          <Svg {...CANVAS}>
            <Path d={strokes} stroke={resting} {...LINE} />
            {dot ? <AnimatedCircle cx={dot.cx} cy={dot.cy} fill={resting} animatedProps={dotProps} /> : null}
            {inactiveHead ? (
              <AnimatedCircle {...inactiveHead} stroke={resting} {...LINE} animatedProps={outlinedHead} />
            ) : null}
          </Svg>
        </Animated.View>
        <Animated.View style={[StyleSheet.absoluteFill, above]}>
          <Svg {...CANVAS}>
            <Path d={strokes} stroke={semanticColor("ink", isDark)} {...LINE} />
            {dot ? <AnimatedCircle cx={dot.cx} cy={dot.cy} fill={brand} animatedProps={dotProps} /> : null}
            {activeHead ? <AnimatedCircle fill={brand} animatedProps={filledHead} /> : null}
          </Svg>
        </Animated.View>
      </Animated.View>
    </View>
  );
}
