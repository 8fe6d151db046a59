import { useEffect, useId } from "react";
import type { GestureResponderEvent } from "react-native";
import { nextFrame } from "@/platform/screen/next-frame";
import { type Tap, tapOf } from "@/platform/touch/tap";

// Ignores accidental taps: a tap counts only if its user can have seen the control in its current state. Without this,
// a double tap on "Send" would send twice, and one on "Delete" would also press the "Yes, delete" that has just
// appeared under the finger.

export interface ControlProps {
  /** For controls that are tapped several times on purpose, such as + and −: no tap is ignored, however quick. */
  countsEachTap?: boolean;
  /** The action can't be undone and isn't confirmed. Red buttons count as such. */
  isIrreversible?: boolean;
}

/** Up to 0.4 s after the first tap, a second one is a habitual double tap. */
export const DOUBLE_TAP_MS = 401;
/**
 * How long a change has to be visible until taps count again: people who tap until something happens take this long to
 * stop.
 */
const SEEN_AFTER_MS = 300;
/** The same for actions that can't be undone: these have to be read, too. */
const READ_AFTER_MS = 1200;
/** The shortest time in which somebody can see something new and tap it. */
const REACTION_MS = 200;
// Taps within this distance, in points, hit the same place.
const SAME_PLACE = 20;
/** The longest plausible delay of a touch event. Beyond it, the timestamp comes from another clock. */
const LONGEST_DELAY_MS = 10_000;

interface CountedTap {
  control: string;
  /** Null for keys and screen readers. */
  tap: Tap | null;
  /** When the effect of the tap became visible. */
  shownAt: number;
}

let lastCounted: CountedTap = { control: "", tap: null, shownAt: Number.NEGATIVE_INFINITY };
/** When the last tapped control was unmounted, enabled or disabled: often only after the server's response. */
let tappedChangedAt = Number.NEGATIVE_INFINITY;
let viewChangedAt = Number.NEGATIVE_INFINITY;

/** Call it when an overlay opens or closes: the control that is now under a finger may not be the intended one. */
export function noteViewChange(msAgo = 0): void {
  viewChangedAt = Math.max(viewChangedAt, performance.now() - msAgo);
  // Otherwise the control that was tapped in a closing sheet would set `tappedChangedAt` when it is unmounted.
  lastCounted.control = "";
}

function recordTap(control: string, tap: Tap | null): void {
  const counted: CountedTap = { control, tap, shownAt: Number.POSITIVE_INFINITY };
  lastCounted = counted;
  void nextFrame().then(() => {
    counted.shownAt = performance.now();
  });
}

/** For taps that a gesture handles instead of a control: what they bring under the finger has to be seen first, too. */
export const noteGestureTap = (x: number, y: number): void =>
  recordTap("", { at: performance.now(), x, y, isFinger: true, isRepeated: false });

/** Uses the timestamp of the touch, because a busy app handles it late. */
function timedTapOf(event: GestureResponderEvent): Tap | null {
  const tap = tapOf(event);
  const now = performance.now();
  return tap && Math.abs(now - tap.at) > LONGEST_DELAY_MS ? { ...tap, at: now } : tap;
}

/** Tells the intended taps on a control from accidental ones. */
export function useTapGuard({ countsEachTap, isIrreversible }: ControlProps = {}, isDisabled = false) {
  const control = useId();
  // biome-ignore lint/correctness/useExhaustiveDependencies: a control that is enabled again counts as a new one
  useEffect(
    () => () => {
      if (lastCounted.control === control) tappedChangedAt = performance.now();
    },
    [control, isDisabled],
  );

  /** Whether a press counts. Records nothing, so it can be asked before the press is complete. */
  const isIntended = (event: GestureResponderEvent): boolean => {
    const isSameControl = lastCounted.control === control;
    if (isSameControl && countsEachTap) return true;
    const tap = timedTapOf(event);
    const at = tap?.at ?? performance.now();
    const shownFor = at - Math.max(viewChangedAt, tappedChangedAt, lastCounted.shownAt);
    if (!tap?.isFinger) {
      // With a mouse, keys or a screen reader the target is chosen before the press. Only the second click of a double
      // click may hit something that has just appeared.
      if (tap?.isRepeated) return !isIrreversible && shownFor >= REACTION_MS;
      return !isSameControl || at >= lastCounted.shownAt;
    }
    const first = lastCounted.tap;
    const isSamePlace = first && Math.hypot(tap.x - first.x, tap.y - first.y) <= SAME_PLACE;
    // The first tap has changed something only at its own place, unless an overlay has opened or closed.
    if (!isSameControl && !isSamePlace) return at - viewChangedAt >= REACTION_MS;
    const isDoubleTap = first !== null && at - first.at < DOUBLE_TAP_MS;
    return !isDoubleTap && shownFor >= (isIrreversible ? READ_AFTER_MS : SEEN_AFTER_MS);
  };

  /** The same for a complete press. One that counts is recorded, and the next one is compared with it. */
  const acceptTap = (event: GestureResponderEvent): boolean => {
    if (!isIntended(event)) return false;
    recordTap(control, timedTapOf(event));
    return true;
  };

  return { isIntended, acceptTap };
}
