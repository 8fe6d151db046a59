import { useEffect, useEffectEvent, useRef } from "react";

interface Waiting {
  save: () => void;
  timer: ReturnType<typeof setTimeout> | undefined;
}

/**
 * Saves what is typed after a pause, and at the latest when its component goes: as it was meant when it was typed.
 * Without a pause it waits for `saveNow`.
 */
export function useDelayedSave(pauseMs: number | null) {
  const waiting = useRef<Waiting | null>(null);
  const drop = () => {
    clearTimeout(waiting.current?.timer);
    waiting.current = null;
  };
  const saveNow = () => {
    const save = waiting.current?.save;
    drop();
    save?.();
  };
  const saveLater = (save: () => void) => {
    drop();
    waiting.current = { save, timer: pauseMs === null ? undefined : setTimeout(saveNow, pauseMs) };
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
