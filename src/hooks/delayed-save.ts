import { useEffect, useEffectEvent, useRef } from "react";
import { subscribeToVisibility } from "@/platform/visibility";

interface Waiting {
  save: () => void;
  timer: ReturnType<typeof setTimeout> | undefined;
  forget: () => void;
}

/**
 * Saves what is typed after a pause, and at the latest when its component or the app is left: as it was meant when it
 * was typed. Without a pause it waits for `saveNow`.
 */
export function useDelayedSave(pauseMs: number | null) {
  const waiting = useRef<Waiting | null>(null);
  const drop = () => {
    clearTimeout(waiting.current?.timer);
    waiting.current?.forget();
    waiting.current = null;
  };
  const saveNow = () => {
    const save = waiting.current?.save;
    drop();
    save?.();
  };
  const saveLater = (save: () => void) => {
    drop();
    waiting.current = {
      save,
      timer: pauseMs === null ? undefined : setTimeout(saveNow, pauseMs),
      forget: subscribeToVisibility((visibility) => visibility === "hidden" && saveNow()),
    };
  };
  const saveWhenLeft = useEffectEvent(saveNow);
  useEffect(() => () => saveWhenLeft(), []);
  return {
    saveLater,
    saveNow,
    /** Forgets what isn't saved yet, for a record that is deleted. */
    drop,
  };
}
