import { useEffect, useRef } from "react";
import { StyleSheet } from "react-native";
import Animated, {
  Easing,
  interpolateColor,
  ReduceMotion,
  useAnimatedProps,
  useAnimatedStyle,
  useSharedValue,
  withSequence,
  withTiming,
} from "react-native-reanimated";
import Svg, { Circle, Ellipse, Path } from "react-native-svg";
import { useReducedMotion } from "@/platform/accessibility/reduced-motion";
import {
  GRIN_ORIGIN_Y,
  MARK_DOT_RADIUS,
  MARK_GRIN_POINTS,
  MARK_LEFT_EYE,
  MARK_RIGHT_EYE,
  MARK_STROKE_WIDTH,
  type MarkPoint,
  markPath,
} from "@/ui/artwork/mark";
import { feedback } from "@/ui/feedback";
import { Pressable } from "@/ui/Pressable";
import { shadow } from "@/ui/shadows";
import { semanticColor } from "@/ui/theme/tokens";
import { OVERSHOOT } from "./tab-icons";
import { useFadeOver } from "./use-fade-over";
import { useWink } from "./use-wink";

const AnimatedPath = Animated.createAnimatedComponent(Path);
const AnimatedEllipse = Animated.createAnimatedComponent(Ellipse);

const ADD_BUTTON_CLOSED_MARK = "#FFFFFF";
const WINK_TILT_DEGREES = -12;
const WINK_POP_SCALE = 0.14;
const NOD_DEGREES = -8;

const GLOW = shadow({ color: "#D83036", offsetY: 3, blur: 10, opacity: 0.3 });
const DISC = {
  width: 50,
  height: 50,
  borderRadius: 25,
  alignItems: "center",
  justifyContent: "center",
} as const;

// The colours tell whether the menu is open, so they change even with reduced motion.
const TURN = { duration: 200, reduceMotion: ReduceMotion.Never };
const PRESS = { duration: 80 };
const RELEASE = { duration: 220, easing: Easing.bezier(...OVERSHOOT) };

/** The grin, which a wink makes broader and pulls down. */
const markGrinPath = (wink: number): string => {
  "worklet";
  return markPath(
    MARK_GRIN_POINTS.map(
      ([x, y]): MarkPoint => [x, GRIN_ORIGIN_Y + (1 + 0.22 * wink) * (y - GRIN_ORIGIN_Y - 6 * wink)],
    ),
  );
};

interface MarkAddButtonProps {
  isOpen: boolean;
  onPress: () => void;
  label: string;
  isDark: boolean;
}

/** The round button: the app's face, which nods as the menu opens and winks now and then. */
export function MarkAddButton({ isOpen, onPress, label, isDark }: MarkAddButtonProps) {
  const moves = !useReducedMotion();
  const { winkAmount, playWink } = useWink(moves);
  const openProgress = useSharedValue(isOpen ? 1 : 0);
  const nodAngle = useSharedValue(0);
  const pressScale = useSharedValue(1);

  const wasOpen = useRef(isOpen);
  useEffect(() => {
    openProgress.set(withTiming(isOpen ? 1 : 0, TURN));
    if (isOpen && !wasOpen.current && moves)
      nodAngle.set(
        withSequence(
          withTiming(NOD_DEGREES, { duration: 150, easing: Easing.out(Easing.quad) }),
          withTiming(0, { duration: 150, easing: Easing.inOut(Easing.quad) }),
        ),
      );
    wasOpen.current = isOpen;
  }, [isOpen, moves, openProgress, nodAngle]);

  const discColors = [semanticColor("brand-mark", isDark), semanticColor("ink", isDark)];
  const { below, above } = useFadeOver(openProgress);

  const disc = useAnimatedStyle(() => ({
    backgroundColor: interpolateColor(openProgress.get(), [0, 1], discColors),
    transform: [{ scale: pressScale.get() }],
  }));
  const face = useAnimatedStyle(() => ({
    transform: [
      { rotate: `${nodAngle.get() + WINK_TILT_DEGREES * winkAmount.get()}deg` },
      { scale: 1 + WINK_POP_SCALE * winkAmount.get() },
    ],
  }));
  const rightEye = useAnimatedProps(() => ({
    rx: MARK_DOT_RADIUS * (1 + 0.35 * winkAmount.get()),
    ry: MARK_DOT_RADIUS * (1 - 0.85 * winkAmount.get()),
  }));
  const grin = useAnimatedProps(() => ({ d: markGrinPath(winkAmount.get()) }));

  const faceIn = (color: string) => (
    <Svg width={30} height={30} viewBox="0 0 100 100" aria-hidden>
      <Circle cx={MARK_LEFT_EYE[0]} cy={MARK_LEFT_EYE[1]} r={MARK_DOT_RADIUS} fill={color} />
      <AnimatedEllipse cx={MARK_RIGHT_EYE[0]} cy={MARK_RIGHT_EYE[1]} fill={color} animatedProps={rightEye} />
      <AnimatedPath
        stroke={color}
        strokeWidth={MARK_STROKE_WIDTH}
        strokeLinecap="round"
        fill="none"
        animatedProps={grin}
      />
    </Svg>
  );

  const press = () => {
    feedback("select");
    playWink();
    onPress();
  };

  return (
    <Pressable
      pressScale="none"
      accessibilityLabel={label}
      accessibilityState={{ expanded: isOpen }}
      onPressIn={() => moves && pressScale.set(withTiming(0.92, PRESS))}
      onPressOut={() => moves && pressScale.set(withTiming(1, RELEASE))}
      onPress={press}
    >
      <Animated.View style={[DISC, GLOW, disc]}>
        <Animated.View style={face}>
          <Animated.View style={below}>{faceIn(ADD_BUTTON_CLOSED_MARK)}</Animated.View>
          <Animated.View style={[StyleSheet.absoluteFill, above]}>
            {faceIn(semanticColor("brand", isDark))}
          </Animated.View>
        </Animated.View>
      </Animated.View>
    </Pressable>
  );
}
