import { useEffect, useState } from "react";
import { useAnimatedReaction, useSharedValue, withSpring } from "react-native-reanimated";
import { scheduleOnRN } from "react-native-worklets";
import { useReducedMotion } from "@/platform/accessibility/reduced-motion";

const COUNTING = { damping: 20, stiffness: 90, overshootClamping: true };

/** A figure that counts up from 0 and on to each new value. It redraws only when its digits change. */
export function useAnimatedNumber(value: unknown, decimals = 0): number {
  const reducedMotion = useReducedMotion();
  const factor = 10 ** decimals;
  const target = Math.round((Number(value) || 0) * factor) / factor;
  const figure = useSharedValue(0);
  const [shown, setShown] = useState(0);

  useEffect(() => {
    figure.set(reducedMotion ? target : withSpring(target, COUNTING));
    if (reducedMotion) setShown(target);
  }, [figure, target, reducedMotion]);

  useAnimatedReaction(
    () => Math.round(figure.get() * factor) / factor,
    (now, before) => {
      if (now !== before && !reducedMotion) scheduleOnRN(setShown, now);
    },
  );
  return reducedMotion ? target : shown;
}
