import { createContext, useContext, useEffectEvent, useLayoutEffect } from "react";
import { askBeforeUnload } from "@/platform/browser-back";
import { createValueStore } from "@/platform/value-store";
import { useBlockRestart } from "../use-block-restart";

type Go = () => void;

/** An autosave that hasn't succeeded yet. */
export interface LateSave {
  /** Resolves with whether it is stored. */
  storeNow: () => Promise<boolean>;
  /** Discards the input. */
  drop: () => void;
}

interface Guard {
  leaveGuard: LeaveGuard;
  lateSave: () => LateSave | undefined;
}

interface Question {
  go: Go;
  /** The unsaved input that would be lost. */
  guards: readonly Guard[];
}

/** The navigation guard of a sheet, or of the open screen of a workspace. */
export interface LeaveGuard {
  /** Registers unsaved input, until the returned function is called. */
  guard: (lateSave?: Guard["lateSave"]) => () => void;
  isGuarded: () => boolean;
  /** Calls `go`, but asks first if unsaved input would be lost, here or in the places of the `guards`. */
  leave: (go: Go, guards?: readonly Guard[]) => void;
  /** The pending navigation while the question is open. */
  useAsked: () => { go: Go } | null;
  answer: (isLeaving: boolean) => void;
}

/** All unsaved input, the latest at the end. */
let guarded: readonly Guard[] = [];

/** How long a last autosave may take before the question appears. The save goes on meanwhile. */
const ASK_AFTER_MS = 1000;

export function createLeaveGuard(): LeaveGuard {
  const asked = createValueStore<Question | null>(null);
  const guardsHere = () => guarded.filter((guard) => guard.leaveGuard === leaveGuard);
  let newest: Question | null = null;
  /** Leaves as soon as all is stored, even if the question is open already. */
  const storeAndGo = async (question: Question, saves: readonly LateSave[]) => {
    const isOpen = () => newest === question;
    const late = setTimeout(() => isOpen() && asked.set(question), ASK_AFTER_MS);
    const stored = await Promise.all(saves.map(({ storeNow }) => storeNow()));
    clearTimeout(late);
    if (!isOpen()) return;
    const isGuarded = question.guards.some((guard) => guarded.includes(guard));
    if (isGuarded && !stored.every(Boolean)) return asked.set(question);
    asked.set(null);
    question.go();
  };
  const leaveGuard: LeaveGuard = {
    guard: (lateSave = () => undefined) => {
      const entry = { leaveGuard, lateSave };
      guarded = [...guarded, entry];
      return () => {
        guarded = guarded.filter((other) => other !== entry);
        // Saved or closed meanwhile: the question is withdrawn.
        if (asked.get() && !leaveGuard.isGuarded()) leaveGuard.answer(false);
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
  return leaveGuard;
}

/** For navigation that leaves all places at once, such as a tapped notification: one question covers them all. */
export function leaveAll(go: Go): void {
  const last = guarded.at(-1);
  if (last) last.leaveGuard.leave(go, guarded);
  else go();
}

askBeforeUnload(() => guarded.length > 0);

export const LeaveGuardContext = createContext<LeaveGuard | null>(null);

/**
 * Marks unsaved input: leaving the enclosing sheet or screen asks first, and the app doesn't restart by itself. If a
 * failed save restores the input, pass `isSaving`: while it is true, leaving doesn't ask. A form that renders its own
 * sheet is outside of it, and passes `isUnsaved` to the sheet's head or frame instead. An autosave passes `lateSave`,
 * which is retried before the question.
 */
export function useUnsaved(isUnsaved: boolean, isSaving = false, lateSave?: LateSave): void {
  const leaveGuard = useContext(LeaveGuardContext);
  const asks = isUnsaved && !isSaving;
  useBlockRestart(isUnsaved);
  const lateSaveNow = useEffectEvent(() => lateSave);
  // A layout effect, because a busy phone may handle a touch before passive effects run.
  useLayoutEffect(() => (asks ? leaveGuard?.guard(() => lateSaveNow()) : undefined), [asks, leaveGuard]);
}

/** All ways out of a place have to call this, except a "Cancel" button, which is an answer already. */
export function useLeave(): LeaveGuard["leave"] {
  const leaveGuard = useContext(LeaveGuardContext);
  return leaveGuard ? leaveGuard.leave : (go) => go();
}
