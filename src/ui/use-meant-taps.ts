import { useRef, useState } from "react";
import type { GestureResponderEvent } from "react-native";
import { nextFrame } from "@/platform/next-frame";
import { type Tap, tapOf } from "@/platform/tap";

export interface ControlProps {
  /**
   * Which control this is to the second of two quick taps, where the element doesn't say it: the way on in a form is
   * another one at each step, and a card that is drawn anew may still be the same one.
   */
  control?: string;
  /** For what people tap several times on purpose, such as + and −. */
  countsEachTap?: boolean;
  /**
   * A second tap takes the first one back, or adds one more than was wanted. What is ticked, chosen or opened need not say
   * so.
   */
  isToggle?: boolean;
  /** It leads out of something, as a button or as the darkened app beside it; beside a question, that is no answer. */
  wayOut?: "button" | "beside" | "question";
}

/** So long after the first tap another one may follow out of habit, or because nothing seemed to happen. */
export const HABIT_MS = 1200;
/** Whoever leaves one sheet after the other taps once for each. */
const QUICK_READING_MS = 600;
/** On a slow phone the answer to the first tap may come only just before the second. */
const SEEN_AFTER_MS = 600;
/**
 * Whoever takes a tick back has seen it, and thought about it. So has who goes on from the next question of a form: with
 * an answer in it from the start, it would be skipped unread.
 */
export const CONSIDERED_AFTER_MS = 1000;
/** Nobody sees something and touches it within so short a time. */
const UNSEEN_MS = 200;
// A finger doesn't come down twice on the same dot.
const SAME_PLACE = 24;

type WayOut = ControlProps["wayOut"];

/** The last tap that was meant, and what it was meant for. */
let latest: { control: unknown; element: symbol; wayOut: WayOut; tap: Tap } | null = null;
let viewChangedAt = Number.NEGATIVE_INFINITY;

/** Something has come over the page, or has left it: whatever lies under a finger now may not be what it was meant for. */
export function noteChangedView(msAgo = 0): void {
  viewChangedAt = Math.max(viewChangedAt, performance.now() - msAgo);
}

type Touch = Pick<Tap, "at" | "x" | "y">;

const isAtPlaceOf = (first: Touch, tap: Touch) => Math.hypot(tap.x - first.x, tap.y - first.y) <= SAME_PLACE;
const isNextAfter = (last: Touch, tap: Touch) => isAtPlaceOf(last, tap) && tap.at - last.at <= HABIT_MS;

/** Touches on one place, each soon after the last, that no control has taken for itself. */
let unheard: { since: number; last: Touch } | null = null;

/** Learns of each touch, also of one on a busy button or on a sheet that falls. It wants none for itself. */
export function noteTouch({ nativeEvent: { timestamp, pageX, pageY } }: GestureResponderEvent): false {
  const touch = { at: timestamp, x: pageX, y: pageY };
  const since = unheard && isNextAfter(unheard.last, touch) ? unheard.since : touch.at;
  unheard = { since, last: touch };
  return false;
}

/** Whether a quick second tap may be meant, though it meets another control. */
function isNextStep(first: WayOut, second: WayOut): boolean {
  // "Close", or a tap beside a form, may have brought the question.
  if (second === "question") return false;
  // Whoever has left a question stays in what it was about.
  if (first === "question") return !second;
  // Who taps beside a menu on a button that shines through closes the menu first, and then taps that button.
  return first === "beside" || Boolean(first && second);
}

/** Tells which taps on a control somebody can have meant for it. */
export function useMeantTaps({ control, countsEachTap = false, isToggle = false, wayOut }: ControlProps) {
  const [element] = useState(() => Symbol("control"));
  const self = control ?? element;
  const isDrawn = useRef(true);
  // By the clock of the touches. Of two that a busy app hears late, the second may be older than the answer.
  const drawnAt = useRef(Number.NEGATIVE_INFINITY);

  /**
   * A second tap at the same place belongs to the control that had the first, whatever lies there by now. Elsewhere a tap
   * is meant as soon as somebody can have seen what it touches.
   */
  const isForThis = (event: GestureResponderEvent): boolean => {
    const tap = tapOf(event);
    if (!tap || latest?.control === self) return true;
    if (!tap.isFinger) return !(latest && tap.isRepeated);
    const seenFor = tap.at - viewChangedAt;
    // Whoever presses a busy button until its sheet has gone means nothing of what lay behind it, until that was seen.
    const isForLastView = unheard && isNextAfter(unheard.last, tap) && unheard.since < viewChangedAt;
    if (isForLastView && seenFor <= HABIT_MS) return false;
    if (!latest || !isAtPlaceOf(latest.tap, tap)) return seenFor >= UNSEEN_MS;
    const sinceLatest = tap.at - latest.tap.at;
    if (latest.element === element) return sinceLatest > CONSIDERED_AFTER_MS;
    if (isNextStep(latest.wayOut, wayOut)) return sinceLatest > QUICK_READING_MS;
    return sinceLatest > HABIT_MS && seenFor >= SEEN_AFTER_MS;
  };

  /** Until the first tap has shown something, nobody can have meant a second: a message would go out twice. */
  const counts = (event: GestureResponderEvent): boolean => {
    const tap = tapOf(event);
    const isMeant = isForThis(event);
    // Whoever looks from one tab to the next and back again means both.
    const isSecond = latest?.control === self;
    if (tap && isMeant) {
      latest = { control: self, element, wayOut, tap };
      unheard = null;
    }
    if (!isMeant || countsEachTap) return isMeant;
    const rest = isToggle && isSecond && tap?.isFinger ? CONSIDERED_AFTER_MS : 0;
    if (!isDrawn.current || (tap && tap.at < drawnAt.current + rest)) return false;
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
