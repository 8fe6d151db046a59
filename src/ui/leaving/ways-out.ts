import { createContext, useContext, useEffectEvent, useLayoutEffect } from "react";
import { watchBrowserButtons } from "@/platform/browser-back";
import { createValueStore } from "@/platform/value-store";
import { useInUse } from "../use-in-use";

type Go = () => void;

/** For what is saved by itself, and couldn't be until now. */
export interface LateSave {
  /** Ends with whether it is stored. */
  storeNow: () => Promise<boolean>;
  /** Forgets it. */
  drop: () => void;
}

interface Guard {
  waysOut: WaysOut;
  lateSave: () => LateSave | undefined;
}

interface Question {
  go: Go;
  /** What would be lost. */
  guards: readonly Guard[];
}

/** The ways out of one place: of a sheet, or of the open screen of a workspace. */
export interface WaysOut {
  /** Something typed would be lost, until the returned function is called. */
  guard: (lateSave?: Guard["lateSave"]) => () => void;
  isGuarded: () => boolean;
  /** Goes. Where something would be lost, here or in the places of the `guards`, it asks before. */
  leave: (go: Go, guards?: readonly Guard[]) => void;
  /** Where somebody wants to go, while they are asked. */
  useAsked: () => { go: Go } | null;
  answer: (isLeaving: boolean) => void;
}

/** Where something would be lost, the place in which somebody has typed last at the end. */
let guarded: readonly Guard[] = [];

/** So long somebody waits for a last try before they are asked. */
const PATIENCE_MS = 1000;

export function createWaysOut(): WaysOut {
  const asked = createValueStore<Question | null>(null);
  const guardsHere = () => guarded.filter((guard) => guard.waysOut === waysOut);
  let newest: Question | null = null;
  /** Goes as soon as all is stored, also while somebody is asked already: they want to leave. */
  const storeAndGo = async (question: Question, saves: readonly LateSave[]) => {
    const isOpen = () => newest === question;
    const late = setTimeout(() => isOpen() && asked.set(question), PATIENCE_MS);
    const stored = await Promise.all(saves.map(({ storeNow }) => storeNow()));
    clearTimeout(late);
    if (!isOpen()) return;
    const isGuarded = question.guards.some((guard) => guarded.includes(guard));
    if (isGuarded && !stored.every(Boolean)) return asked.set(question);
    asked.set(null);
    question.go();
  };
  const waysOut: WaysOut = {
    guard: (lateSave = () => undefined) => {
      const entry = { waysOut, lateSave };
      guarded = [...guarded, entry];
      return () => {
        guarded = guarded.filter((other) => other !== entry);
        // Saved meanwhile, or gone by another way: there is nothing left to ask.
        if (asked.get() && !waysOut.isGuarded()) waysOut.answer(false);
      };
    },
    isGuarded: () => guardsHere().length > 0,
    leave: (go, guards = guardsHere()) => {
      const question = { go, guards };
      newest = question;
      const saves = guards.flatMap(({ lateSave }) => lateSave() ?? []);
      if (guards.length === 0) go();
      else if (saves.length < guards.length) asked.set(question);
      else void storeAndGo(question, saves);
    },
    useAsked: asked.useValue,
    answer: (isLeaving) => {
      const question = asked.get();
      newest = null;
      asked.set(null);
      if (!isLeaving || !question) return;
      for (const { lateSave } of question.guards) lateSave()?.drop();
      question.go();
    },
  };
  return waysOut;
}

/** For a way that leads out of all places at once, as a tapped notification does: one question answers for them all. */
export function leaveAll(go: Go): void {
  const last = guarded.at(-1);
  if (last) last.waysOut.leave(go, guarded);
  else go();
}

watchBrowserButtons({ isFree: () => guarded.length === 0, leave: leaveAll });

export const WaysOutContext = createContext<WaysOut | null>(null);

/**
 * Says that something typed here isn't stored yet. Whoever leaves the sheet or the screen around is asked first, and the
 * app doesn't restart by itself. Where a failed save brings back what was typed, nobody is asked while it `isSaving`.
 * For a form beside its sheet, the sheet's head or frame takes `isUnsaved`. What is saved by itself hands in how: it is
 * tried once more before anybody is asked.
 */
export function useUnsaved(isUnsaved: boolean, isSaving = false, lateSave?: LateSave): void {
  const waysOut = useContext(WaysOutContext);
  const asks = isUnsaved && !isSaving;
  useInUse(isUnsaved);
  const lateSaveNow = useEffectEvent(() => lateSave);
  // Before anybody can leave what has been drawn: on a busy phone a touch is heard ahead of later effects.
  useLayoutEffect(() => (asks ? waysOut?.guard(() => lateSaveNow()) : undefined), [asks, waysOut]);
}

/** Each way out of a place goes through this function. A button "Cancel" doesn't: it is an answer already. */
export function useLeave(): WaysOut["leave"] {
  const waysOut = useContext(WaysOutContext);
  return waysOut ? waysOut.leave : (go) => go();
}
