import { useEffect, useRef } from "react";
import {
  Easing,
  type SharedValue,
  useSharedValue,
  withDelay,
  withSequence,
  withTiming,
} from "react-native-reanimated";

const CLOSE_MS = 180;
const HOLD_MS = 550;
const OPEN_MS = 260;
const FIRST_AFTER_MS = 900;
const REST_MS = 3500;
const AGAIN_AFTER_MS = CLOSE_MS + HOLD_MS + OPEN_MS + REST_MS;

const EYELID = Easing.inOut(Easing.ease);

const wink = () =>
  withSequence(
    withTiming(1, { duration: CLOSE_MS, easing: EYELID }),
    withDelay(HOLD_MS, withTiming(0, { duration: OPEN_MS, easing: EYELID })),
  );

/**
 * How far the face winks, from 0 to 1: now and then by itself, and whenever `playWink` asks. A timer waits
 * between two winks, so the animation thread has nothing to do until the next one.
 */
export function useWink(isEnabled: boolean): { winkAmount: SharedValue<number>; playWink: () => void } {
  const winkAmount = useSharedValue(0);
  const play = useRef<() => void>(() => undefined);

  useEffect(() => {
    if (!isEnabled) return;
    let timer: ReturnType<typeof setTimeout>;
    const winkNow = () => {
      clearTimeout(timer);
      winkAmount.set(wink());
      timer = setTimeout(winkNow, AGAIN_AFTER_MS);
    };
    timer = setTimeout(winkNow, FIRST_AFTER_MS);
    play.current = winkNow;
    return () => {
      clearTimeout(timer);
      play.current = () => undefined;
      winkAmount.set(0);
    };
  }, [isEnabled, winkAmount]);

  return { winkAmount, playWink: () => play.current() };
}
