import { useEffect, useState } from "react";
import { useWindowDimensions, View } from "react-native";
import Animated, {
  Easing,
  useAnimatedStyle,
  useSharedValue,
  withDelay,
  withTiming,
} from "react-native-reanimated";
import { useReducedMotion } from "@/platform/accessibility/reduced-motion";
import { random } from "@/platform/random";
import { CONFETTI_COLORS } from "../theme/palettes";
import type { BurstOrigin, GoalBurst } from "./goal-burst";

const PIECES = 28;
const FLIGHT = { duration: 1400, easing: Easing.out(Easing.cubic) };
const FALL = 60;

const upTo = (from: number, span: number): number => from + random() * span;

const makePiece = (index: number) => ({
  angle: (2 * Math.PI * index) / PIECES + upTo(0, 0.4),
  distance: upTo(90, 110),
  delay: upTo(0, 120),
  rotation: upTo(180, 360),
  width: upTo(5, 4),
  height: upTo(8, 6),
  color: CONFETTI_COLORS[index % CONFETTI_COLORS.length],
});

function ConfettiPiece({ index, origin }: { index: number; origin: BurstOrigin }) {
  const [piece] = useState(() => makePiece(index));
  const { angle, distance, delay, rotation, width, height, color } = piece;
  const progress = useSharedValue(0);
  useEffect(() => {
    progress.set(withDelay(delay, withTiming(1, FLIGHT)));
  }, [progress, delay]);
  const flying = useAnimatedStyle(() => {
    const p = progress.get();
    return {
      opacity: 1 - p,
      transform: [
        { translateX: Math.cos(angle) * distance * p },
        { translateY: Math.sin(angle) * distance * p + FALL * p * p },
        { rotate: `${p * rotation}deg` },
      ],
    };
  });
  const look = { left: origin.x, top: origin.y, width, height, backgroundColor: color, borderRadius: 2 };
  return <Animated.View style={[{ position: "absolute" }, look, flying]} />;
}

/** One burst over the whole window. Every touch goes through it. */
export function GoalConfetti({ burstKey, origin = null }: Pick<GoalBurst, "burstKey"> & Partial<GoalBurst>) {
  const { width, height } = useWindowDimensions();
  const reducedMotion = useReducedMotion();
  if (burstKey === 0 || reducedMotion) return null;
  const start = origin ?? { x: width / 2, y: 0.3 * height };
  return (
    <View
      testID="goal-confetti"
      pointerEvents="none"
      aria-hidden
      // `origin` is in screen coordinates, whatever the reading direction.
      style={{ position: "absolute", top: 0, left: 0, width, height, overflow: "hidden", direction: "ltr" }}
    >
      {Array.from({ length: PIECES }, (_, index) => (
        <ConfettiPiece key={`${burstKey} ${index}`} index={index} origin={start} />
      ))}
    </View>
  );
}
