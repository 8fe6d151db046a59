import { storedDay } from "@/domain/dates";
import type { Measurement } from "@/domain/day/records";
import { asArray } from "@/domain/replies";
import { now } from "@/platform/clock";
import type { DayKey } from "@/platform/today";
import type { RequestOptions } from "./api";
import { body } from "./endpoints/body";

// The server gives so many of the newest records. Most of what is looked for is of these days; something of two years ago
// lies behind hundreds of others.

const NEWEST = 30;
const TIMES = 6;

/**
 * Reads a list that stands newest first: more and more of it, until it reaches far enough back or has ended. As it was
 * read before, it tells how much that takes.
 */
export async function readBack<Item>(
  read: (count: number) => Promise<readonly Item[]>,
  isEnough: (items: readonly Item[]) => boolean,
  before: readonly Item[] = [],
): Promise<readonly Item[]> {
  let count = NEWEST;
  while (count < before.length && !isEnough(before.slice(0, count))) count *= TIMES;
  for (; ; count *= TIMES) {
    const items = await read(count);
    if (items.length < count || isEnough(items)) return items;
  }
}

/** Years of check-ins as they were read last: the photos of old days are sent one after the other. */
let years: { clientId: string; at: number; all: readonly Measurement[] } | null = null;
const LATELY_MS = 60_000;

interface Search {
  clientId: string | undefined;
  isEnough: (all: readonly Measurement[]) => boolean;
  /** What was read since then does as well as a new reading; if nothing is named, that of the last minute. */
  since?: number;
}

/** A client's check-ins, newest first, as far back as it takes. */
export async function checkInsBack(
  { clientId, isEnough, since = now() - LATELY_MS }: Search,
  options?: RequestOptions,
): Promise<readonly Measurement[]> {
  const before = years?.clientId === clientId ? years : null;
  if (before && before.at >= since && isEnough(before.all)) return before.all;
  const read = async (take: number) => {
    const at = now();
    const all = asArray(await body.measurements({ clientId, take }, options));
    if (clientId && take > NEWEST) years = { clientId, at, all };
    return all;
  };
  return readBack(read, isEnough, before?.all);
}

export const hasCheckIn =
  (id: string) =>
  (all: readonly Measurement[]): boolean =>
    all.some((one) => one.id === id);

/** Whether the whole day is there: something older follows. */
export const reachesTo =
  (day: DayKey) =>
  (all: readonly Measurement[]): boolean =>
    (storedDay(all.at(-1)?.date) ?? day) < day;
