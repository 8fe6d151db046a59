import { useFocusEffect } from "expo-router";
import { useCallback, useMemo } from "react";
import { type SharedValue, useFrameCallback, useSharedValue } from "react-native-reanimated";
import { useReducedMotion } from "@/platform/accessibility/reduced-motion";
import { currentVisibilityState, subscribeToVisibility } from "@/platform/lifecycle/visibility";

export interface BowlLoopClock {
  clockSeconds: SharedValue<number>;
  isAnimated: boolean;
}

/** Enough for motions this slow: each step redraws every bowl. */
const STEPS_A_SECOND = 30;

/**
 * The shared animation clock of a screen's bowls. It stops while the screen has no focus or the app is in the
 * background.
 */
export function useBowlLoopClock(): BowlLoopClock {
  const isAnimated = !useReducedMotion();
  const clockSeconds = useSharedValue(0);
  const { setActive } = useFrameCallback(({ timeSinceFirstFrame }) => {
    "worklet";
    // An unchanged value triggers no redraw.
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
