import { useSyncExternalStore } from "react";
import { now } from "@/platform/clock";

const TICK_MS = 250;

const tick = (listener: () => void) => {
  const timer = setInterval(listener, TICK_MS);
  return () => clearInterval(timer);
};

const secondsSince = (moment: number): number => Math.max(0, Math.floor((now() - moment) / 1000));

/** Re-renders its caller each second, so use it only in a clock. */
export const useSecondsSince = (moment: number): number =>
  useSyncExternalStore(tick, () => secondsSince(moment));
