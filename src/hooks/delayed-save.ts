import { useEffect, useEffectEvent, useRef } from "react";

interface Waiting {
  save: () => void;
  timer: ReturnType<typeof setTimeout>;
}

/** Saves what is typed after a pause, and at the latest when its component goes: as it was meant when it was typed. */
export function useDelayedSave(pauseMs: number) {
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
  const saveSoon = (save: () => void) => {
    drop();
    waiting.current = { save, timer: setTimeout(saveNow, pauseMs) };
  };
  const saveWhenLeft = useEffectEvent(saveNow);
  useEffect(() => () => saveWhenLeft(), []);
  return {
    saveSoon,
    saveNow,
    /** Forgets what isn't saved yet, for a record that is deleted. */
    drop,
  };
}
