import { createContext, useContext, useEffect, useEffectEvent, useRef, useState } from "react";
import { isBrowserOffline, isLostConnection } from "@/data/device/failure-kinds";
import { subscribeToVisibility } from "@/platform/visibility";
import { useSteadyCallback } from "./steady-callback";

/**
 * A promise that fails says that nothing was stored. One that ends with false says so too, of something that gave way
 * to what stood there before.
 */
type Save = () => unknown;
type StoreNow = () => Promise<boolean>;

/** Gathers what is typed below it, for `useStoreTyped`: by the names of the fields that have one. */
export const TypedBelow = createContext<Map<unknown, StoreNow> | null>(null);

/** Stores everything typed that is still on its way, for what needs the record as it stands on the screen. */
export function useStoreTyped(): StoreNow {
  const typed = useContext(TypedBelow);
  return async () =>
    (await Promise.all([...(typed?.values() ?? [])].map((storeNow) => storeNow()))).every(Boolean);
}

interface Waiting {
  save: Save;
  timer: ReturnType<typeof setTimeout> | undefined;
  forget: () => void;
}

/**
 * Saves what is typed after a pause, and at the latest when its component or the app is left: as it was meant when it
 * was typed. Without a pause it waits for `saveNow`. What couldn't be stored still stands on the screen, so it goes out
 * once more when that is left. A field that comes back under its `name` makes good what it lost when it went, and what
 * belonged to a record that `isRemoved` isn't missed.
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
  // Counts what was typed or dropped: an older text must not follow a newer one.
  const changes = useRef(0);
  const isThere = useRef(false);
  const storing = useRef<Promise<boolean> | null>(null);
  // Whether its component took along what couldn't be stored: whoever asks next is told, once.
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
        isLost.current = !isThere.current;
        if (isThere.current && change === changes.current) {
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
  const typed = useContext(TypedBelow);
  const storeNow = useSteadyCallback(async () => {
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
    isThere.current = true;
    return () => {
      isThere.current = false;
      saveWhenLeft();
    };
  }, []);
  return {
    saveLater,
    saveNow,
    storeNow,
    /** What was typed and isn't stored yet, and whether there was no connection for it. */
    unstored,
    /** Forgets what isn't saved yet, for a record that is deleted. */
    drop,
  };
}
