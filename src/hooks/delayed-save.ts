import { createContext, useContext, useEffect, useEffectEvent, useRef, useState } from "react";
import { isBrowserOffline, isLostConnection } from "@/data/device/failure-kinds";
import { subscribeToVisibility } from "@/platform/lifecycle/visibility";
import { useStableCallback } from "./stable-callback";

/**
 * A rejection means that nothing was stored. So does `false`, for input that was dropped in favour of the former value.
 */
type Save = () => unknown;
type StoreNow = () => Promise<boolean>;

/** Collects the pending inputs below it for `useFlushDelayedSaves`, by the name of their field if it has one. */
export const DelayedSavesContext = createContext<Map<unknown, StoreNow> | null>(null);

/**
 * Saves all pending inputs now, for actions that need the record as it stands on the screen. False if one couldn't be
 * stored.
 */
export function useFlushDelayedSaves(): StoreNow {
  const typed = useContext(DelayedSavesContext);
  return async () =>
    (await Promise.all([...(typed?.values() ?? [])].map((storeNow) => storeNow()))).every(Boolean);
}

interface Waiting {
  save: Save;
  timer: ReturnType<typeof setTimeout> | undefined;
  forget: () => void;
}

/**
 * Debounced saving of typed input, which is flushed when the component unmounts or the app is hidden. With `pauseMs`
 * null it waits for `saveNow`. `save` runs as it was passed, whatever has been rendered since. After a failure it is
 * retried on the next such occasion. If it fails after unmounting, `useFlushDelayedSaves` reports that, unless a field
 * of the same `name` has new input or the record `isRemoved`.
 */
export function useDelayedSave(pauseMs: number | null, name?: string, isRemoved = () => false) {
  const waiting = useRef<Waiting | null>(null);
  const [unstored, setUnstored] = useState<"typed" | "unanswered" | null>(null);
  const stopWaiting = () => {
    clearTimeout(waiting.current?.timer);
    waiting.current?.forget();
    waiting.current = null;
  };
  const drop = () => {
    changes.current += 1;
    stopWaiting();
    setUnstored(null);
  };
  // Counts inputs and drops, so that a failed save isn't retried after a newer input.
  const changes = useRef(0);
  const isMounted = useRef(false);
  const storing = useRef<Promise<boolean> | null>(null);
  // Whether a save has failed after unmounting. The next `storeNow` reports it, once.
  const isLost = useRef(false);
  const saveNow = () => {
    const save = waiting.current?.save;
    stopWaiting();
    if (!save) return;
    const change = changes.current;
    const earlier = storing.current;
    const store = async () => {
      try {
        const isStored = (await save()) !== false;
        if (change === changes.current) setUnstored(null);
        return isStored;
      } catch (error) {
        isLost.current = !isMounted.current;
        if (isMounted.current && change === changes.current) {
          wait(save, null);
          if (isBrowserOffline() || isLostConnection(error)) setUnstored("unanswered");
        }
        return false;
      } finally {
        await earlier;
        if (storing.current === now) storing.current = null;
      }
    };
    const now = store();
    storing.current = now;
  };
  const wait = (save: Save, pause: number | null) => {
    waiting.current = {
      save,
      timer: pause === null ? undefined : setTimeout(saveNow, pause),
      forget: subscribeToVisibility((visibility) => visibility === "hidden" && saveNow()),
    };
  };
  const typed = useContext(DelayedSavesContext);
  const storeNow = useStableCallback(async () => {
    saveNow();
    const isStored = (await storing.current) ?? (!isLost.current || isRemoved());
    isLost.current = false;
    return isStored;
  });
  const saveLater = (save: Save) => {
    changes.current += 1;
    stopWaiting();
    wait(save, pauseMs);
    setUnstored((before) => before ?? "typed");
    typed?.set(name ?? storeNow, storeNow);
  };
  const saveWhenLeft = useEffectEvent(saveNow);
  useEffect(() => {
    isMounted.current = true;
    return () => {
      isMounted.current = false;
      saveWhenLeft();
    };
  }, []);
  return {
    saveLater,
    saveNow,
    storeNow,
    /** "typed" while something isn't stored yet, "unanswered" if there was no connection for it. */
    unstored,
    /** Drops pending input, for a record that is deleted. */
    drop,
  };
}
