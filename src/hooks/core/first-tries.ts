import { countAsWaiting } from "@/data/device/outbox";
import type { QueuedWriteResult } from "./outbox-row";

// Whoever logs something hears how its first try went, but waits no longer than a second: it is safe on the device.
// Until that try has ended, the entry isn't counted among what waits.

const PATIENCE_MS = 1000;

/** An entry that was made in this run and has not been tried to the end yet. */
export interface FirstTry {
  settle: (answer: unknown) => void;
  refuse: (error: unknown) => void;
  /** Whoever made it was told that it is saved. */
  countsAsSaved: boolean;
  patience: ReturnType<typeof setTimeout>;
}

const firstTries = new Map<string, FirstTry>();

/** What a write answers whose entry is stored, and hasn't arrived. */
export const savedHere = (id: string): QueuedWriteResult => ({
  offline: true,
  queued: true,
  outboxEntryId: id,
  ...(firstTries.has(id) && { underWay: true }),
});

/** The answer of the first try, or that of a queued write. */
export const outcomeOf = (id: string): Promise<unknown> =>
  new Promise((settle, refuse) => {
    const patience = setTimeout(() => {
      const first = firstTries.get(id);
      if (first) first.countsAsSaved = true;
      settle(savedHere(id));
    }, PATIENCE_MS);
    firstTries.set(id, { settle, refuse, countsAsSaved: false, patience });
  });

export const firstTry = (id: string): FirstTry | undefined => firstTries.get(id);

export const isFirstTry = (id: string): boolean => firstTries.has(id);

export const firstTryIds = (): ReadonlySet<string> => new Set(firstTries.keys());

/** Ends a first try. Whoever still waits is to be told by the caller. */
export function endFirstTry(id: string): FirstTry | undefined {
  const first = firstTries.get(id);
  clearTimeout(first?.patience);
  firstTries.delete(id);
  return first;
}

/** From now on the entry waits like any other, and whoever made it is told so. */
export async function countAmongWaiting(id: string): Promise<void> {
  const first = endFirstTry(id);
  await countAsWaiting(id).catch(() => undefined);
  first?.settle(savedHere(id));
}
