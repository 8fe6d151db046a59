import { useEffect, useRef } from "react";
import { useSharedValue, withDelay, withSpring } from "react-native-reanimated";
import { clamp } from "@/domain/numbers";
import { useReducedMotion } from "@/platform/accessibility/reduced-motion";
import { RingLaps } from "./RingLaps";
import { MOST_LAPS, type RingShape } from "./ring-shape";

const FILLING = { damping: 15, stiffness: 60, mass: 1 };

interface HalfRingProps {
  shape: RingShape;
  share: number;
  /** The delay before a replay, in milliseconds. */
  delay: number;
  /** Each new number replays the animation from an empty ring. */
  replay: number;
  paint: string;
  shadow: string;
  track: string;
  trackOpacity: number;
}

export function HalfRing({ share, delay, replay, ...laps }: HalfRingProps) {
  const reducedMotion = useReducedMotion();
  const target = clamp(share, 0, MOST_LAPS);
  const filled = useSharedValue(reducedMotion ? target : 0);
  const played = useRef<number | null>(null);

  useEffect(() => {
    const isReplay = played.current !== replay;
    played.current = replay;
    if (reducedMotion) {
      filled.set(target);
    } else if (isReplay) {
      filled.set(0);
      filled.set(withDelay(delay, withSpring(target, FILLING)));
    } else {
      filled.set(withSpring(target, FILLING));
    }
  }, [filled, target, delay, replay, reducedMotion]);

  return <RingLaps filled={filled} {...laps} />;
}
