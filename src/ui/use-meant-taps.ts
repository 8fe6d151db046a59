import { useEffect, useId } from "react";
import type { GestureResponderEvent } from "react-native";
import { nextFrame } from "@/platform/next-frame";
import { type Tap, tapOf } from "@/platform/tap";

export interface ControlProps {
  /** For what people tap several times on purpose, such as + and −: it hears each tap, however quick. */
  countsEachTap?: boolean;
  /** What it does can't be taken back, and no question follows. A red button counts as such. */
  isFinal?: boolean;
}

/** Up to 0.4 s after the first one a second tap comes out of habit. */
export const HABIT_MS = 401;
/** Whoever taps until something happens stops so soon after it has. */
const SEEN_AFTER_MS = 300;
/** What can't be taken back has to be read, too. */
const READ_AFTER_MS = 1200;
/** Nobody sees something and reaches for it in a shorter time. */
const REACHED_AFTER_MS = 200;
// A finger doesn't come down twice on the same dot.
const SAME_PLACE = 20;
/** No app is busy for so long: such a touch was timed by another clock. */
const HEARD_WITHIN_MS = 10_000;

interface HeardTap {
  control: string;
  /** Null for keys and screen readers. */
  tap: Tap | null;
  /** Since when somebody could see what it has changed. */
  shownAt: number;
}

let last: HeardTap = { control: "", tap: null, shownAt: Number.NEGATIVE_INFINITY };
/** When what was tapped last has gone, or could be pressed again: often an answer comes late. */
let tappedChangedAt = Number.NEGATIVE_INFINITY;
let viewChangedAt = Number.NEGATIVE_INFINITY;

/** Something has come over the page, or has left it: whatever lies under a finger now may not be what it was meant for. */
export function noteChangedView(msAgo = 0): void {
  viewChangedAt = Math.max(viewChangedAt, performance.now() - msAgo);
  // What was tapped last may go along with its sheet: that changes nothing more.
  last.control = "";
}

function noteHeard(control: string, tap: Tap | null): void {
  const heard: HeardTap = { control, tap, shownAt: Number.POSITIVE_INFINITY };
  last = heard;
  void nextFrame().then(() => {
    heard.shownAt = performance.now();
  });
}

/** A gesture has heard a tap that no control knows of: what comes under the finger next has to be seen, too. */
export const noteGestureTap = (x: number, y: number): void =>
  noteHeard("", { at: performance.now(), x, y, isFinger: true, isRepeated: false });

/** A busy app hears a touch late, so its own time counts. */
function timedTapOf(event: GestureResponderEvent): Tap | null {
  const tap = tapOf(event);
  const now = performance.now();
  return tap && Math.abs(now - tap.at) > HEARD_WITHIN_MS ? { ...tap, at: now } : tap;
}

/** Tells which taps on a control count: those of somebody who can have seen it as it is now. */
export function useMeantTaps({ countsEachTap, isFinal }: ControlProps = {}, isDisabled = false) {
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
      // Whoever has a mouse, keys or a screen reader finds a thing first, and then presses it. A double click is one press.
      if (tap?.isRepeated) return !isFinal && shownFor >= REACHED_AFTER_MS;
      return !isSameControl || at >= last.shownAt;
    }
    const first = last.tap;
    const isSamePlace = first && Math.hypot(tap.x - first.x, tap.y - first.y) <= SAME_PLACE;
    // Elsewhere the first tap has changed nothing, unless something has come or gone with it.
    if (!isSameControl && !isSamePlace) return at - viewChangedAt >= REACHED_AFTER_MS;
    const isHabit = first !== null && at - first.at < HABIT_MS;
    return !isHabit && shownFor >= (isFinal ? READ_AFTER_MS : SEEN_AFTER_MS);
  };

  const counts = (event: GestureResponderEvent): boolean => {
    if (!isForThis(event)) return false;
    noteHeard(control, timedTapOf(event));
    return true;
  };

  return { isForThis, counts };
}
