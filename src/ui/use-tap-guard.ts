import { useEffect, useId } from "react";
import type { GestureResponderEvent } from "react-native";
import { nextFrame } from "@/platform/next-frame";
import { type Tap, tapOf } from "@/platform/tap";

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
/** The shortest time in which somebody sees something and taps it. */
const REACHED_AFTER_MS = 200;
// Taps within this distance, in points, hit the same place.
const SAME_PLACE = 20;
/** The longest plausible delay of a touch event. Beyond it, the timestamp comes from another clock. */
const HEARD_WITHIN_MS = 10_000;

interface HeardTap {
  control: string;
  /** Null for keys and screen readers. */
  tap: Tap | null;
  /** When the effect of the tap became visible. */
  shownAt: number;
}

let last: HeardTap = { control: "", tap: null, shownAt: Number.NEGATIVE_INFINITY };
/** When the last tapped control was unmounted, enabled or disabled, often only after the server's response. */
let tappedChangedAt = Number.NEGATIVE_INFINITY;
let viewChangedAt = Number.NEGATIVE_INFINITY;

/** An overlay has opened or closed: the control that is now under a finger may not be the intended one. */
export function noteViewChange(msAgo = 0): void {
  viewChangedAt = Math.max(viewChangedAt, performance.now() - msAgo);
  // Otherwise the last tapped control, unmounted along with its sheet, would count as another change.
  last.control = "";
}

function noteHeard(control: string, tap: Tap | null): void {
  const heard: HeardTap = { control, tap, shownAt: Number.POSITIVE_INFINITY };
  last = heard;
  void nextFrame().then(() => {
    heard.shownAt = performance.now();
  });
}

/** A gesture has handled a tap that no control knows of: what comes under the finger next has to be seen first, too. */
export const noteGestureTap = (x: number, y: number): void =>
  noteHeard("", { at: performance.now(), x, y, isFinger: true, isRepeated: false });

/** Uses the timestamp of the touch, because a busy app handles it late. */
function timedTapOf(event: GestureResponderEvent): Tap | null {
  const tap = tapOf(event);
  const now = performance.now();
  return tap && Math.abs(now - tap.at) > HEARD_WITHIN_MS ? { ...tap, at: now } : tap;
}

/** Filters out accidental taps: only those count whose user can have seen the control in its current state. */
export function useTapGuard({ countsEachTap, isIrreversible }: ControlProps = {}, isDisabled = false) {
  const control = useId();
  // biome-ignore lint/correctness/useExhaustiveDependencies: one that can be pressed again is as good as new
  useEffect(
    () => () => {
      if (last.control === control) tappedChangedAt = performance.now();
    },
    [control, isDisabled],
  );

  const isForThis = (event: GestureResponderEvent): boolean => {
    const isSameControl = last.control === control;
    if (isSameControl && countsEachTap) return true;
    const tap = timedTapOf(event);
    const at = tap?.at ?? performance.now();
    const shownFor = at - Math.max(viewChangedAt, tappedChangedAt, last.shownAt);
    if (!tap?.isFinger) {
      // With a mouse, keys or a screen reader the target is chosen before the press. A double click is one press.
      if (tap?.isRepeated) return !isIrreversible && shownFor >= REACHED_AFTER_MS;
      return !isSameControl || at >= last.shownAt;
    }
    const first = last.tap;
    const isSamePlace = first && Math.hypot(tap.x - first.x, tap.y - first.y) <= SAME_PLACE;
    // At another place the first tap has changed nothing, unless an overlay has opened or closed.
    if (!isSameControl && !isSamePlace) return at - viewChangedAt >= REACHED_AFTER_MS;
    const isHabit = first !== null && at - first.at < DOUBLE_TAP_MS;
    return !isHabit && shownFor >= (isIrreversible ? READ_AFTER_MS : SEEN_AFTER_MS);
  };

  const counts = (event: GestureResponderEvent): boolean => {
    if (!isForThis(event)) return false;
    noteHeard(control, timedTapOf(event));
    return true;
  };

  return { isForThis, counts };
}
