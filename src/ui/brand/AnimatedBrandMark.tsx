import { useEffect, useEffectEvent, useState } from "react";
import Animated, {
  Easing,
  useAnimatedProps,
  useSharedValue,
  withDelay,
  withSequence,
  withTiming,
} from "react-native-reanimated";
import Svg, { Ellipse, Path } from "react-native-svg";
import { scheduleOnRN } from "react-native-worklets";
import { useReducedMotion } from "@/platform/accessibility/reduced-motion";
import {
  GRIN_ORIGIN_Y,
  MARK_DOT_RADIUS,
  MARK_GRIN_POINTS,
  MARK_LEFT_EYE,
  MARK_RIGHT_EYE,
  MARK_STROKE_LENGTH,
  MARK_STROKE_WIDTH,
  type MarkPoint,
  markPath,
} from "../artwork/mark";
import { useAppTheme } from "../theme/ThemeProvider";
import { semanticColor } from "../theme/tokens";
import { launchAnimationHasPlayed } from "./launch-animation";

const AnimatedPath = Animated.createAnimatedComponent(Path);
const AnimatedEllipse = Animated.createAnimatedComponent(Ellipse);

/** Milliseconds until the mark is drawn, with both eyes. */
export const MARK_REVEAL_DURATION = 1450;
/** Milliseconds until the end, with wink and grin. */
export const ANIMATED_MARK_DURATION = 2250;

const DRAW = { duration: 900, easing: Easing.bezier(0.4, 0, 0.2, 1) };
const GROW = { duration: 350, easing: Easing.bezier(0.34, 1.56, 0.64, 1) };
const EYELID = Easing.inOut(Easing.ease);
const GRIN = Easing.bezier(0.34, 1.3, 0.64, 1);
const WINK_START = 1750;

/** The grin's path; `grin` is 0 for the mark at rest and 1 for the broadest smile. */
export const grinStrokePath = (grin: number): string => {
  "worklet";
  return markPath(
    MARK_GRIN_POINTS.map(
      ([x, y]): MarkPoint => [x, GRIN_ORIGIN_Y + (1 + 0.1 * grin) * (y - GRIN_ORIGIN_Y - 3 * grin)],
    ),
  );
};

interface AnimatedBrandMarkProps {
  size?: number;
  /** Called when the mark is complete and at rest. */
  onAnimationEnd?: () => void;
}

/** Draws the mark, which then winks and grins: once per run, and not with reduced motion. */
export function AnimatedBrandMark({ size = 96, onAnimationEnd }: AnimatedBrandMarkProps) {
  const { isDark } = useAppTheme();
  const color = semanticColor("brand-mark", isDark);
  const reducedMotion = useReducedMotion();
  const [plays] = useState(() => !reducedMotion && !launchAnimationHasPlayed());

  const complete = plays ? 0 : 1;
  const stroke = useSharedValue(complete);
  const leftEye = useSharedValue(complete);
  const rightEye = useSharedValue(complete);
  const wink = useSharedValue(0);
  const grin = useSharedValue(0);

  const end = useEffectEvent(() => onAnimationEnd?.());
  useEffect(() => {
    if (!plays) return end();
    const finish = () => end();
    stroke.set(withDelay(100, withTiming(1, DRAW)));
    leftEye.set(withDelay(950, withTiming(1, GROW)));
    rightEye.set(withDelay(1100, withTiming(1, GROW)));
    grin.set(
      withDelay(
        WINK_START,
        withSequence(
          withTiming(1, { duration: 200, easing: GRIN }),
          withTiming(0, { duration: 300, easing: GRIN }),
        ),
      ),
    );
    const open = withTiming(0, { duration: 200, easing: EYELID }, (finished) => {
      "worklet";
      if (finished) scheduleOnRN(finish);
    });
    wink.set(
      withDelay(
        WINK_START,
        withSequence(withTiming(1, { duration: 150, easing: EYELID }), withDelay(150, open)),
      ),
    );
  }, [plays, stroke, leftEye, rightEye, grin, wink]);

  const smileProps = useAnimatedProps(() => ({
    d: grinStrokePath(grin.get()),
    strokeDashoffset: MARK_STROKE_LENGTH * (1 - stroke.get()),
  }));
  const leftEyeProps = useAnimatedProps(() => {
    const radius = Math.max(0, MARK_DOT_RADIUS * leftEye.get());
    return { rx: radius, ry: radius };
  });
  const rightEyeProps = useAnimatedProps(() => {
    const radius = Math.max(0, MARK_DOT_RADIUS * rightEye.get());
    return { rx: radius * (1 + 0.15 * wink.get()), ry: radius * (1 - 0.88 * wink.get()) };
  });

  return (
    <Svg width={size} height={size} viewBox="0 0 100 100" aria-hidden>
      <AnimatedEllipse
        cx={MARK_LEFT_EYE[0]}
        cy={MARK_LEFT_EYE[1]}
        fill={color}
        animatedProps={leftEyeProps}
      />
      <AnimatedEllipse
        cx={MARK_RIGHT_EYE[0]}
        cy={MARK_RIGHT_EYE[1]}
        fill={color}
        animatedProps={rightEyeProps}
      />
      <AnimatedPath
        stroke={color}
        strokeWidth={MARK_STROKE_WIDTH}
        strokeLinecap="round"
        strokeDasharray={[MARK_STROKE_LENGTH]}
        fill="none"
        animatedProps={smileProps}
      />
    </Svg>
  );
}
