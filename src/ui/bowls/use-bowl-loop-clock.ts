import { useFocusEffect } from "expo-router";
import { useCallback, useMemo } from "react";
import { type SharedValue, useFrameCallback, useSharedValue } from "react-native-reanimated";
import { useReducedMotion } from "@/platform/reduced-motion";
import { currentVisibilityState, subscribeToVisibility } from "@/platform/visibility";

export interface BowlLoopClock {
  clockSeconds: SharedValue<number>;
  isAnimated: boolean;
}

/** Nobody sees more of motions this slow, and each step draws every bowl anew. */
const STEPS_A_SECOND = 30;

/** The one clock of a screen's bowls. It rests while the screen is out of focus or the app out of sight. */
export function useBowlLoopClock(): BowlLoopClock {
  const isAnimated = !useReducedMotion();
  const clockSeconds = useSharedValue(0);
  const { setActive } = useFrameCallback(({ timeSinceFirstFrame }) => {
    "worklet";
    // The same time again draws nothing.
    clockSeconds.set(Math.floor((timeSinceFirstFrame / 1000) * STEPS_A_SECOND) / STEPS_A_SECOND);
  }, false);
  useFocusEffect(
    useCallback(() => {
      if (!isAnimated) return;
      setActive(currentVisibilityState() === "visible");
      const leave = subscribeToVisibility((visibility) => setActive(visibility === "visible"));
      return () => {
        leave();
        setActive(false);
      };
    }, [isAnimated, setActive]),
  );
  return useMemo(() => ({ clockSeconds, isAnimated }), [clockSeconds, isAnimated]);
}
