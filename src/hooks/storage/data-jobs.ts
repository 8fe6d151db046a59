import { useEffect, useState, useSyncExternalStore } from "react";
import { getLocalDataOwner } from "@/data/device/data-owner";
import { isLostConnection } from "@/data/device/failure-kinds";
import { failureText } from "@/data/device/failure-text";
import { isDiskFull } from "@/data/device/full-disk";
import { logFailure } from "@/data/device/log-failure";
import { photosToDownload } from "@/data/device/move-to-phone";
import { listOutbox } from "@/data/device/outbox";
import { PlainError } from "@/data/device/plain-error";
import { readStorageMove, type StorageMove } from "@/data/device/storage-move";
import { serially } from "@/data/serially";
import { RequestError } from "@/data/server/request-error";
import { currentLocale } from "@/i18n/locale";
import { type TextKey, type TextParams, translate } from "@/i18n/translate";
import { onAppEvent } from "@/platform/events";
import { jobProgress } from "@/platform/job-progress";
import { blockRestart } from "@/platform/lifecycle/restart-block";
import { notice } from "@/platform/notice";
import { keepAwake } from "@/platform/screen/keep-awake";
import { createValueStore } from "@/platform/value-store";
import { useStableCallback } from "../stable-callback";

/** A job that involves all of a client's data. */
export type DataJob = "move" | "export" | "import" | "backup" | "restore";

/** The outcome of a job in words. "warning": it was interrupted, and resumes by itself. */
export interface DataOutcome {
  job: DataJob;
  severity: "success" | "warning" | "error";
  text: string;
  detail?: string;
}

const running = createValueStore<DataJob | null>(null);

/** The running job, if any. Meanwhile no screen offers another. */
export const useRunningDataJob = (): DataJob | null => running.useValue();

/** How far the running job is with the photos, from 0 to 1; it may begin again for the next step. */
export const useJobProgress = (): number => jobProgress.useValue();

/**
 * Runs one job at a time, for the account that has asked for it: another one may have signed in when its turn comes.
 * Meanwhile the app doesn't restart for an update. If the user has asked for the job, the screen stays on as well: once
 * it is off, Android stops all timers.
 */
export const runDataJob = <Result>(
  job: DataJob,
  work: () => Promise<Result>,
  { isAsked = true }: { isAsked?: boolean } = {},
): Promise<Result> => {
  const isTheirs = whileSignedIn();
  return serially("data-job", async () => {
    if (!isTheirs()) throw new Error("Another account has signed in meanwhile");
    const release = blockRestart();
    const letSleep = isAsked ? keepAwake() : undefined;
    jobProgress.set(0);
    running.set(job);
    try {
      return await work();
    } catch (error) {
      // An import also fails with a wrong file or passphrase.
      if (isTheirs() && job !== "import" && job !== "restore") logFailure(`[data-${job}] failed:`, error);
      throw error;
    } finally {
      running.set(null);
      letSleep?.();
      release();
    }
  });
};

/** Returns a function that tells whether the current account is still signed in. */
export function whileSignedIn(): () => boolean {
  const owner = getLocalDataOwner();
  return () => getLocalDataOwner() === owner;
}

type Listener = (outcome: DataOutcome) => void;
const listeners = new Set<Listener>();

/** Reports an outcome to the screens that listen, or else in a notice. */
export function tellOutcome(outcome: DataOutcome): void {
  for (const listener of [...listeners]) listener(outcome);
  if (listeners.size > 0) return;
  notice[outcome.severity](outcome.text, outcome.detail ? { description: outcome.detail } : undefined);
}

/** Subscribes a screen to all outcomes while it is open. */
export function useDataOutcomes(isOpen: boolean, listener: Listener): void {
  const steady = useStableCallback(listener);
  useEffect(() => {
    if (!isOpen) return;
    listeners.add(steady);
    return () => void listeners.delete(steady);
  }, [isOpen, steady]);
}

/** Translates outside React, since a job may outlast its screen. */
export const translateNow = (key: TextKey, params?: TextParams): string =>
  translate(currentLocale(), key, params);

/**
 * The user's text for a full phone or a lost connection, or the error's own message if it is meant for users; else
 * `otherwise`.
 */
export function dataJobErrorText(error: unknown, otherwise: TextKey): string {
  if (isDiskFull(error)) return translateNow("app.device.storageFull");
  if (isLostConnection(error)) return translateNow("findCoach.offline");
  if (error instanceof RequestError) return failureText(error, translateNow(otherwise));
  if (error instanceof PlainError) return error.message;
  return translateNow(otherwise);
}

/** Reads what the device knows of a move, again whenever a job begins or ends. */
export const useAfterDataJobs = <Value extends string | boolean>(read: () => Value): Value =>
  useSyncExternalStore(running.subscribe, read);

/** How many photos a move still has to bring to this device. */
export const usePhotosToDownload = (): number => photosToDownload.useValue();

/** How many photos still have to be uploaded, for a screen that awaits the last one; null until that is known. */
export function usePhotosToUpload(isAwaited: boolean): number | null {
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

/** The unfinished move, running or interrupted. */
export const useStorageMove = (): StorageMove | null =>
  JSON.parse(useAfterDataJobs(() => JSON.stringify(readStorageMove())));
