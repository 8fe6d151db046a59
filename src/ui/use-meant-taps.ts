import { useRef, useState } from "react";
import type { GestureResponderEvent } from "react-native";
import { nextFrame } from "@/platform/next-frame";
import { isSecondOf, type Tap, tapOf } from "@/platform/tap";

export interface ControlProps {
  /**
   * Which control this is to the second of two quick taps, where the element doesn't say it: the way on in a form is
   * another one at each step, and a card that is drawn anew may still be the same one.
   */
  control?: string;
  /** For what people tap several times on purpose, such as + and −. */
  countsEachTap?: boolean;
}

let latest: { control: unknown; tap: Tap } | null = null;

/** Tells which taps on a control somebody can have meant for it. */
export function useMeantTaps({ control, countsEachTap = false }: ControlProps) {
  const [element] = useState(() => Symbol("control"));
  const self = control ?? element;
  const isDrawn = useRef(true);
  // By the clock of the touches. Of two that a busy app hears late, the second may be older than the answer.
  const drawnAt = useRef(Number.NEGATIVE_INFINITY);

  /** The second half of a double tap belongs to the control that had the first, whatever lies there by now. */
  const isForThis = (event: GestureResponderEvent): boolean => {
    const tap = tapOf(event);
    return !tap || !latest || latest.control === self || !isSecondOf(latest.tap, tap);
  };

  /** Until the first tap has shown something, nobody can have meant a second: a message would go out twice. */
  const counts = (event: GestureResponderEvent): boolean => {
    const tap = tapOf(event);
    const isMeant = isForThis(event);
    if (tap) latest = { control: isMeant || !latest ? self : latest.control, tap };
    if (!isMeant || countsEachTap) return isMeant;
    if (!isDrawn.current || (tap && tap.at < drawnAt.current)) return false;
    isDrawn.current = false;
    const heardAt = performance.now();
    void nextFrame().then(() => {
      isDrawn.current = true;
      if (tap) drawnAt.current = tap.at + performance.now() - heardAt;
    });
    return true;
  };

  return { isForThis, counts };
}
