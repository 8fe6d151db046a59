import { useEffect } from "react";
import {
  Easing,
  ReduceMotion,
  useSharedValue,
  withDelay,
  withSequence,
  withTiming,
} from "react-native-reanimated";
import { useReducedMotion } from "@/platform/accessibility/reduced-motion";
import { OVERSHOOT, type TabIcon } from "./tab-icons";

// Colours fade even with reduced motion, since nothing moves.
const FADE = { duration: 260, easing: Easing.inOut(Easing.quad), reduceMotion: ReduceMotion.Never };
const HIGHLIGHT = { duration: 300, easing: Easing.out(Easing.cubic) };
const SPRINGY = Easing.bezier(...OVERSHOOT);

const through = (values: readonly number[], duration: number, easing = SPRINGY) =>
  withSequence(...values.map((value) => withTiming(value, { duration: duration / values.length, easing })));

/** From nothing to a little too large, and back to its size. */
const pop = (growMs: number, settleMs: number) =>
  withSequence(
    withTiming(0, { duration: 0 }),
    withDelay(150, withTiming(1.3, { duration: growMs, easing: SPRINGY })),
    withTiming(1, { duration: settleMs, easing: SPRINGY }),
  );

/** The animated values of an icon. Their animations start whenever its tab is chosen or left. */
export function useIconMotion({ motion, activeHead }: TabIcon, isActive: boolean) {
  const isReduced = useReducedMotion();
  const activeProgress = useSharedValue(0);
  const highlightProgress = useSharedValue(0);
  const rotation = useSharedValue(0);
  const lift = useSharedValue(0);
  const dotScale = useSharedValue(1);
  const headRotation = useSharedValue(0);

  useEffect(() => {
    activeProgress.set(withTiming(isActive ? 1 : 0, FADE));
    rotation.set(0);
    lift.set(0);
    headRotation.set(0);
    dotScale.set(1);
    if (!isActive) {
      highlightProgress.set(withTiming(0, FADE));
      return;
    }
    if (isReduced) {
      highlightProgress.set(1);
      return;
    }
    highlightProgress.set(withTiming(1, HIGHLIGHT));
    if (activeHead) {
      dotScale.set(pop(240, 160));
      headRotation.set(withDelay(550, through([-12, 8, 0], 600)));
      return;
    }
    dotScale.set(pop(270, 180));
    if (!motion) return;
    const easing = Easing.bezier(...motion.easing);
    if (motion.rotate) rotation.set(through(motion.rotate, motion.duration, easing));
    if (motion.translateY) lift.set(through(motion.translateY, motion.duration, easing));
  }, [
    isActive,
    isReduced,
    motion,
    activeHead,
    activeProgress,
    highlightProgress,
    rotation,
    lift,
    dotScale,
    headRotation,
  ]);

  return { activeProgress, highlightProgress, rotation, lift, dotScale, headRotation };
}
