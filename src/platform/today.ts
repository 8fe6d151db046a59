import { useSyncExternalStore } from "react";
import { now } from "./clock";
import { onAppEvent } from "./events";

/** A calendar day of the device, "YYYY-MM-DD". */
export type DayKey = string;

export function dayKeyOf(moment: Date | number): DayKey {
  const date = new Date(moment);
  const two = (value: number) => String(value).padStart(2, "0");
  return `${String(date.getFullYear()).padStart(4, "0")}-${two(date.getMonth() + 1)}-${two(date.getDate())}`;
}

let day: DayKey = dayKeyOf(now());
const listeners = new Set<() => void>();
/**
 * A timer pauses while the phone sleeps, and ignores changes of the clock: a single one for midnight came hours late.
 */
const LONGEST_WAIT_MS = 60_000;
let timer: ReturnType<typeof setTimeout> | undefined;

function updateDay(): void {
  const next = dayKeyOf(now());
  if (next === day) return;
  day = next;
  for (const listener of [...listeners]) listener();
}

function waitForMidnight(): void {
  const start = new Date(now());
  const next = new Date(start.getFullYear(), start.getMonth(), start.getDate() + 1).getTime();
  timer = setTimeout(
    () => {
      updateDay();
      waitForMidnight();
    },
    Math.min(LONGEST_WAIT_MS, Math.max(1000, next - now() + 50)),
  );
}

// A return to the app doesn't wait for the timer.
onAppEvent("focus", updateDay);

/** Today, as every part of the app has it at this moment. */
export function today(): DayKey {
  updateDay();
  return day;
}

/** Calls the listener when a new day has begun. */
export function onNewDay(listener: () => void): () => void {
  if (!timer) {
    // Without listeners there is no timer, so the day may be outdated.
    updateDay();
    waitForMidnight();
  }
  listeners.add(listener);
  return () => {
    listeners.delete(listener);
    if (listeners.size === 0) {
      clearTimeout(timer);
      timer = undefined;
    }
  };
}

/** Today in a component: redraws it at midnight and when the app comes back on another day. */
export const useToday = (): DayKey => useSyncExternalStore(onNewDay, () => day);
