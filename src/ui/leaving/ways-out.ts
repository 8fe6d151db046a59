import { createContext, useContext, useEffect, useEffectEvent } from "react";
import { watchBrowserButtons } from "@/platform/browser-back";
import { createValueStore } from "@/platform/value-store";
import { useInUse } from "../use-in-use";

type Go = () => void;

/** The ways out of one place: of a sheet, or of the open screen of a workspace. */
export interface WaysOut {
  /** Something typed would be lost, until the returned function is called. `discard` hears that it may be. */
  guard: (discard?: () => void) => () => void;
  isGuarded: () => boolean;
  /** Goes. Where something would be lost, it asks before. */
  leave: (go: Go) => void;
  /** Where somebody wants to go, while they are asked. */
  useAsked: () => { go: Go } | null;
  answer: (isLeaving: boolean) => void;
}

/** Where something would be lost, the place in which somebody has typed last at the end. */
let guarded: readonly { waysOut: WaysOut; discard?: () => void }[] = [];

export function createWaysOut(): WaysOut {
  let guards = 0;
  const asked = createValueStore<{ go: Go } | null>(null);
  const waysOut: WaysOut = {
    guard: (discard) => {
      const entry = { waysOut, discard };
      guarded = [...guarded, entry];
      guards++;
      return () => {
        guarded = guarded.filter((other) => other !== entry);
        guards--;
        // Saved meanwhile, or gone by another way: there is nothing left to ask.
        if (guards === 0) asked.set(null);
      };
    },
    isGuarded: () => guards > 0,
    leave: (go) => {
      if (guards > 0) asked.set({ go });
      else go();
    },
    useAsked: asked.useValue,
    answer: (isLeaving) => {
      const question = asked.get();
      asked.set(null);
      if (!isLeaving) return;
      for (const entry of guarded) if (entry.waysOut === waysOut) entry.discard?.();
      question?.go();
    },
  };
  return waysOut;
}

/** For a way that leads out of all places at once, as a tapped notification does: one question answers for them all. */
export function leaveAll(go: Go): void {
  const last = guarded.at(-1);
  if (last) last.waysOut.leave(go);
  else go();
}

watchBrowserButtons({ isFree: () => guarded.length === 0, leave: leaveAll });

export const WaysOutContext = createContext<WaysOut | null>(null);

/**
 * Says that something typed here isn't stored yet. Whoever leaves the sheet or the screen around is asked first, and the
 * app doesn't restart by itself. Where a failed save brings back what was typed, nobody is asked while it `isSaving`.
 * For a form beside its sheet, the sheet's head or frame takes `isUnsaved`. What would be sent all the same when it goes
 * has to be forgotten by `discard`.
 */
export function useUnsaved(isUnsaved: boolean, isSaving = false, discard = () => {}): void {
  const waysOut = useContext(WaysOutContext);
  const asks = isUnsaved && !isSaving;
  useInUse(isUnsaved);
  const discardNow = useEffectEvent(discard);
  useEffect(() => (asks ? waysOut?.guard(() => discardNow()) : undefined), [asks, waysOut]);
}

/** Each way out of a place goes through this function. A button "Cancel" doesn't: it is an answer already. */
export function useLeave(): WaysOut["leave"] {
  const waysOut = useContext(WaysOutContext);
  return waysOut ? waysOut.leave : (go) => go();
}
