import { useEffect, useState, useSyncExternalStore } from "react";
import { getLocalDataOwner } from "@/data/device/data-owner";
import { isLostConnection } from "@/data/device/failure-kinds";
import { isPhoneFull } from "@/data/device/full-phone";
import { photosToCome } from "@/data/device/move-to-phone";
import { listOutbox } from "@/data/device/outbox";
import { PlainError } from "@/data/device/plain-error";
import { readStorageMove, type StorageMove } from "@/data/device/storage-move";
import { RequestError } from "@/data/server/request-error";
import { currentLocale } from "@/i18n/locale";
import { type TextKey, type TextParams, translate } from "@/i18n/translate";
import { onAppEvent } from "@/platform/events";
import { holdInUse } from "@/platform/in-use";
import { keepAwake } from "@/platform/keep-awake";
import { notice } from "@/platform/notice";
import { serially } from "@/platform/serially";
import { createValueStore } from "@/platform/value-store";
import { failureText } from "../failure-text";
import { useSteadyCallback } from "../steady-callback";

/** What is done with all of a client's data at once. */
export type DataJob = "move" | "export" | "import" | "backup" | "restore";

/** How a job has ended, in words. A warning: it goes on by itself. */
export interface DataOutcome {
  job: DataJob;
  severity: "success" | "warning" | "error";
  text: string;
  /** What else there is to know. */
  detail?: string;
}

const running = createValueStore<DataJob | null>(null);

/** The job that is under way, whoever began it; meanwhile no screen offers another. */
export const useRunningDataJob = (): DataJob | null => running.useValue();

/**
 * One job at a time, for the account that has asked for it: somebody else may have signed in when its turn comes. An update
 * of the app waits for its end. So does the screen if somebody has asked for the job: once it is dark, Android stops all
 * timers.
 */
export const runDataJob = <Result>(
  job: DataJob,
  work: () => Promise<Result>,
  { isAsked = true }: { isAsked?: boolean } = {},
): Promise<Result> => {
  const isTheirs = whileSignedIn();
  return serially("data-job", async () => {
    if (!isTheirs()) throw new Error("Another account has signed in meanwhile");
    const release = holdInUse();
    const letSleep = isAsked ? keepAwake() : undefined;
    running.set(job);
    try {
      return await work();
    } finally {
      running.set(null);
      letSleep?.();
      release();
    }
  });
};

/** Tells later whether the account is still the one that is signed in now. */
export function whileSignedIn(): () => boolean {
  const owner = getLocalDataOwner();
  return () => getLocalDataOwner() === owner;
}

type Listener = (outcome: DataOutcome) => void;
const listeners = new Set<Listener>();

/** Says how a job has ended: on the screen that is there for it, else in a notice. */
export function tellOutcome(outcome: DataOutcome): void {
  for (const listener of [...listeners]) listener(outcome);
  if (listeners.size > 0) return;
  notice[outcome.severity](outcome.text, outcome.detail ? { description: outcome.detail } : undefined);
}

/** A screen hears all outcomes while it is open. */
export function useDataOutcomes(isOpen: boolean, listener: Listener): void {
  const steady = useSteadyCallback(listener);
  useEffect(() => {
    if (!isOpen) return;
    listeners.add(steady);
    return () => void listeners.delete(steady);
  }, [isOpen, steady]);
}

/** A job ends when it ends, whatever screen is there to translate. */
export const textOf = (key: TextKey, params?: TextParams): string => translate(currentLocale(), key, params);

/** Why a job has failed, as far as somebody has put it into words for people; else what it says of itself. */
export function wordsFor(error: unknown, otherwise: TextKey): string {
  if (isPhoneFull(error)) return textOf("app.device.storageFull");
  if (isLostConnection(error)) return textOf("findCoach.offline");
  if (error instanceof RequestError) return failureText(error, textOf(otherwise));
  if (error instanceof PlainError) return error.message;
  return textOf(otherwise);
}

/** What the device knows of a move, read again whenever a job begins or ends. */
export const useAfterDataJobs = <Value extends string | boolean>(read: () => Value): Value =>
  useSyncExternalStore(running.subscribe, read);

/** How many photos a move still has to bring to this device. */
export const usePhotosToCome = (): number => photosToCome.useValue();

/** How many photos still have to be uploaded, for a screen that awaits the last one; null until that is known. */
export function usePhotosToFollow(isAwaited: boolean): number | null {
  const [count, setCount] = useState<number | null>(null);
  useEffect(() => {
    if (!isAwaited) return setCount(null);
    const read = () =>
      void listOutbox().then(
        (queue) => setCount(queue.filter(({ type }) => type === "body.uploadPhoto").length),
        () => undefined,
      );
    read();
    return onAppEvent("korvane:outbox-count", read);
  }, [isAwaited]);
  return count;
}

/** The move that was begun and hasn't ended, be it under way or broken off. */
export const useStorageMove = (): StorageMove | null =>
  JSON.parse(useAfterDataJobs(() => JSON.stringify(readStorageMove())));
