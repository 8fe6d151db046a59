import { parseDayKey } from "@/domain/dates";
import type { Measurement } from "@/domain/day/records";
import { asArray } from "@/domain/replies";
import { now } from "@/platform/clock";
import type { DayKey } from "@/platform/today";
import type { RequestOptions } from "./api";
import { body } from "./endpoints/body";

// The server lists a given number of the newest records. Most searches are for recent ones; one of two years ago lies
// behind hundreds of others.

const NEWEST = 30;
const TIMES = 6;

/**
 * Fetches a list, newest first, in growing lengths until it goes back far enough or ends. An earlier result (`before`)
 * tells which length to begin with.
 */
export async function fetchUntil<Item>(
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

/** Caches the last long list of check-ins, as the photos of old days are sent one after the other. */
let years: { clientId: string; at: number; all: readonly Measurement[] } | null = null;
const LATELY_MS = 60_000;

interface Search {
  clientId: string | undefined;
  isEnough: (all: readonly Measurement[]) => boolean;
  /** A list fetched since then may be reused; by default, one of the last minute. */
  since?: number;
}

/** A client's check-ins, newest first, as far back as it takes. */
export async function fetchCheckInsUntil(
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
  return fetchUntil(read, isEnough, before?.all);
}

export const hasCheckIn =
  (id: string) =>
  (all: readonly Measurement[]): boolean =>
    all.some((one) => one.id === id);

/** Whether the list contains the whole day, because it goes on to an older one. */
export const coversDay =
  (day: DayKey) =>
  (all: readonly Measurement[]): boolean =>
    (parseDayKey(all.at(-1)?.date) ?? day) < day;
