import { useEffect, useEffectEvent, useRef } from "react";
import { subscribeToVisibility } from "@/platform/visibility";

/** A promise that fails says that nothing was stored. */
type Save = () => unknown;

interface Waiting {
  save: Save;
  timer: ReturnType<typeof setTimeout> | undefined;
  forget: () => void;
}

/**
 * Saves what is typed after a pause, and at the latest when its component or the app is left: as it was meant when it
 * was typed. Without a pause it waits for `saveNow`. What couldn't be stored still stands on the screen, so it goes out
 * once more when that is left.
 */
export function useDelayedSave(pauseMs: number | null) {
  const waiting = useRef<Waiting | null>(null);
  const stopWaiting = () => {
    clearTimeout(waiting.current?.timer);
    waiting.current?.forget();
    waiting.current = null;
  };
  const drop = () => {
    changes.current += 1;
    stopWaiting();
  };
  // Counts what was typed or dropped: an older text must not follow a newer one.
  const changes = useRef(0);
  const isThere = useRef(false);
  const saveNow = () => {
    const save = waiting.current?.save;
    stopWaiting();
    if (!save) return;
    const change = changes.current;
    Promise.resolve(save()).catch(() => {
      if (isThere.current && change === changes.current) wait(save, null);
    });
  };
  const wait = (save: Save, pause: number | null) => {
    waiting.current = {
      save,
      timer: pause === null ? undefined : setTimeout(saveNow, pause),
      forget: subscribeToVisibility((visibility) => visibility === "hidden" && saveNow()),
    };
  };
  const saveLater = (save: Save) => {
    drop();
    wait(save, pauseMs);
  };
  const saveWhenLeft = useEffectEvent(saveNow);
  useEffect(() => {
    isThere.current = true;
    return () => {
      isThere.current = false;
      saveWhenLeft();
    };
  }, []);
  return {
    saveLater,
    saveNow,
    /** Forgets what isn't saved yet, for a record that is deleted. */
    drop,
  };
}
