import {
  useAnimatedStyle,
  useSharedValue,
  withSequence,
  withSpring,
  withTiming,
} from "react-native-reanimated";
import { useReducedMotion } from "@/platform/accessibility/reduced-motion";
import { haptics } from "./haptics";

const POP = 1.18;
const RISING = { duration: 110 };
const SETTLING = { damping: 9, stiffness: 260, mass: 0.6 };

/** Animates a success: the view with `popStyle` grows and springs back, with a haptic. */
export function useSuccessPop() {
  const reducedMotion = useReducedMotion();
  const scale = useSharedValue(1);
  const popStyle = useAnimatedStyle(() => ({ transform: [{ scale: scale.get() }] }));
  const playSuccess = () => {
    haptics.success();
    if (!reducedMotion) scale.set(withSequence(withTiming(POP, RISING), withSpring(1, SETTLING)));
  };
  return { popStyle, playSuccess };
}
