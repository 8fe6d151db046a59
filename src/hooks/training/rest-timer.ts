import { useState, useSyncExternalStore } from "react";
import {
  extendRest,
  type Rest,
  type RestStatus,
  restFromStored,
  restSecondsLeft,
  startRest,
} from "@/domain/training/rest";
import { readDeviceItem, writeDeviceItem } from "@/platform/storage";
import { subscribeToVisibility } from "@/platform/visibility";
import { useBrowserValue } from "../browser-value";

const KEY = "korvane.session.rest";
const TICK_MS = 250;

/** The stored text as long as its rest matters. */
function readStoredRest(): string | null {
  const text = readDeviceItem(KEY);
  return restFromStored(text) && text;
}

/** The seconds left, by the clock: time in the background counts. Draws anew only when the second changes. */
function useSecondsLeft(rest: Rest | null): number {
  const subscribe = (listener: () => void) => {
    if (!rest) return () => undefined;
    const timer = setInterval(listener, TICK_MS);
    const unsubscribe = subscribeToVisibility(listener);
    return () => {
      clearInterval(timer);
      unsubscribe();
    };
  };
  return useSyncExternalStore(subscribe, () => restSecondsLeft(rest));
}

function statusOf(rest: Rest | null, remainingSeconds: number): RestStatus {
  if (!rest) return "idle";
  return remainingSeconds > 0 ? "running" : "finished";
}

export interface RestTimer {
  status: RestStatus;
  remainingSeconds: number;
  totalSeconds: number;
  endsAt: number;
  start(seconds: unknown): void;
  extend(seconds: unknown): void;
  skip(): void;
  reset(): void;
}

/** The rest between two sets. It is kept on the device, so that it goes on when the session is opened again. */
export function useRestTimer({ restore = true }: { restore?: boolean } = {}): RestTimer {
  // Undefined until this screen has set a rest itself: until then the stored one stands in.
  const [own, setOwn] = useState<Rest | null>();
  const stored = useBrowserValue(readStoredRest, null);
  const rest = own === undefined && restore ? restFromStored(stored) : (own ?? null);
  const remainingSeconds = useSecondsLeft(rest);

  const set = (next: Rest | null) => {
    writeDeviceItem(KEY, next && JSON.stringify(next));
    setOwn(next);
  };
  const end = () => set(null);

  return {
    status: statusOf(rest, remainingSeconds),
    remainingSeconds,
    totalSeconds: rest?.totalSeconds ?? 0,
    endsAt: rest?.endsAt ?? 0,
    start: (seconds) => set(startRest(seconds)),
    extend: (seconds) => rest && set(extendRest(rest, seconds)),
    skip: end,
    reset: end,
  };
}
