import { useState, useSyncExternalStore } from "react";
import {
  extendRest,
  type Rest,
  type RestStatus,
  restFromStored,
  restSecondsLeft,
  restStatus,
  startRest,
} from "@/domain/training/rest";
import { subscribeToVisibility } from "@/platform/lifecycle/visibility";
import { readDeviceItem, writeDeviceItem } from "@/platform/storage/device-storage";
import { createValueStore } from "@/platform/value-store";

const KEY = "korvane.session.rest";
const TICK_MS = 250;

// The rest as stored on the device. Undefined until this run of the app has set one; the stored one applies meanwhile.
const latest = createValueStore<string | null | undefined>(undefined);

/** The stored rest, or null if it ended long ago. */
function restText(): string | null {
  const own = latest.get();
  const text = own === undefined ? readDeviceItem(KEY) : own;
  return restFromStored(text) && text;
}

function setRest(next: Rest | null): void {
  const text = next && JSON.stringify(next);
  writeDeviceItem(KEY, text);
  latest.set(text);
}

/** Changes the rest without subscribing to it, so that its caller doesn't re-render each second. */
export const restControls = {
  start: (seconds: unknown): void => setRest(startRest(seconds)),
  extend(seconds: unknown): void {
    const rest = restFromStored(restText());
    if (rest) setRest(extendRest(rest, seconds));
  },
  end: (): void => setRest(null),
};

/** The seconds left, by the clock, so that time in the background counts. Re-renders only when the second changes. */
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

/**
 * The rest between two sets, shared by all components. It is stored on the device, so that it continues when the
 * session is reopened.
 */
export function useRestTimer({ restore = true }: { restore?: boolean } = {}): RestTimer {
  const text = useSyncExternalStore(latest.subscribe, restText);
  const [ignored] = useState(() => (restore ? null : restText()));
  const rest = text === ignored ? null : restFromStored(text);
  const remainingSeconds = useSecondsLeft(rest);

  return {
    status: restStatus(rest, remainingSeconds),
    remainingSeconds,
    totalSeconds: rest?.totalSeconds ?? 0,
    endsAt: rest?.endsAt ?? 0,
    start: restControls.start,
    extend: (seconds) => rest && restControls.extend(seconds),
    skip: restControls.end,
    reset: restControls.end,
  };
}
