import { countAsWaiting } from "@/data/device/outbox";
import type { QueuedWriteResult } from "../queued-write-result";

// A write resolves with the outcome of its first try, but after one second at the latest: it is stored on the device.
// Until that try has ended, the entry isn't counted as pending.

const LONGEST_WAIT_MS = 1000;

/** An entry created in this run whose first try hasn't ended yet. */
export interface FirstTry {
  settle: (answer: unknown) => void;
  refuse: (error: unknown) => void;
  /** The caller was told that it is saved. */
  countsAsSaved: boolean;
  timer: ReturnType<typeof setTimeout>;
}

const firstTries = new Map<string, FirstTry>();

/** The result of a write that is stored but hasn't arrived. */
export const queuedResult = (id: string): QueuedWriteResult => ({
  offline: true,
  queued: true,
  outboxEntryId: id,
  ...(firstTries.has(id) && { underWay: true }),
});

/** The result of the first try, or that of a queued write. */
export const outcomeOf = (id: string): Promise<unknown> =>
  new Promise((settle, refuse) => {
    const timer = setTimeout(() => {
      const first = firstTries.get(id);
      if (first) first.countsAsSaved = true;
      settle(queuedResult(id));
    }, LONGEST_WAIT_MS);
    firstTries.set(id, { settle, refuse, countsAsSaved: false, timer });
  });

export const firstTry = (id: string): FirstTry | undefined => firstTries.get(id);

export const isFirstTry = (id: string): boolean => firstTries.has(id);

export const firstTryIds = (): ReadonlySet<string> => new Set(firstTries.keys());

/** Ends a first try. The caller has to settle its promise. */
export function endFirstTry(id: string): FirstTry | undefined {
  const first = firstTries.get(id);
  clearTimeout(first?.timer);
  firstTries.delete(id);
  return first;
}

/** Counts the entry as pending from now on, and settles its write as queued. */
export async function settleAsQueued(id: string): Promise<void> {
  const first = endFirstTry(id);
  await countAsWaiting(id).catch(() => undefined);
  first?.settle(queuedResult(id));
}
