import { useEffect, useRef } from "react";
import { type SharedValue, useSharedValue, withDelay, withSpring } from "react-native-reanimated";
import { useReducedMotion } from "@/platform/accessibility/reduced-motion";

const GROWING = { damping: 15, stiffness: 100 };
const STAGGER_MS = 100;

/**
 * An animated length that grows from 0. At first the parts of a drawing start one after another, later changes start at
 * once.
 */
export function useGrowing(target: number, place: number): SharedValue<number> {
  const reducedMotion = useReducedMotion();
  const length = useSharedValue(0);
  const hasArrived = useRef(false);
  useEffect(() => {
    const growth = withSpring(target, GROWING);
    const arriving = hasArrived.current ? growth : withDelay(place * STAGGER_MS, growth);
    hasArrived.current = true;
    length.set(reducedMotion ? target : arriving);
  }, [length, target, place, reducedMotion]);
  return length;
}
