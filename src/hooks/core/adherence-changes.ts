import { upsertAdherenceRecord, withoutAdherenceRecord } from "@/domain/nutrition/plan-meals";
import type { AdherenceDay, AdherenceRecord } from "@/domain/nutrition/records";
import { type Reply, unwrap } from "@/domain/replies";
import { fieldsOf, isObject } from "@/domain/values";
import { entryOfRecord, recordOfEntry } from "./arrivals";
import type { CacheEditor } from "./changes";
import type { WithNewLogs } from "./outbox-row";

/** Ticks of a day's meal plan: those to set and to clear, or the whole list as a screen has it. */
export interface AdherenceChange extends WithNewLogs {
  date: string;
  planId?: string | null;
  records?: AdherenceRecord[];
  set?: AdherenceRecord[];
  clear?: string[];
  /** Logs that went. What one of them ticked off is open again, or is ticked off by the log in its place. */
  moved?: { from: string; to: string | null }[];
}

/** Whether it ticks anything off, or leaves it out. Else it only takes ticks away or moves them. */
export const setsTicks = (change: AdherenceChange): boolean =>
  change.records !== undefined || (change.set ?? []).length > 0;

export const dayOfTicks = ({ date }: AdherenceChange): string => String(date ?? "").slice(0, 10);

/** A day's list after the change. */
export function withTicks(
  records: AdherenceRecord[] | null | undefined,
  { records: whole, set = [], clear = [], moved = [] }: AdherenceChange,
): AdherenceRecord[] {
  const kept = (whole ?? records ?? []).flatMap((record) => {
    const log = record.mealLogId && entryOfRecord(record.mealLogId);
    const move = log && moved.find(({ from }) => entryOfRecord(from) === log);
    if (!move) return record;
    return move.to ? { ...record, mealLogId: move.to } : [];
  });
  const cleared = clear.reduce(withoutAdherenceRecord, kept);
  return set.reduce((all, record) => upsertAdherenceRecord(all, record.planMealFoodId, record), cleared);
}

/** What is left of the change without a log that it names: its ticks go. */
export function ticksWithout(
  { set = [], clear = [], moved = [], newLogs, ...change }: AdherenceChange,
  log: string,
): AdherenceChange | null {
  const left = {
    set: set.filter(({ mealLogId }) => mealLogId !== log),
    clear,
    // Where a tick moves from this log to another, that move stays. It keeps the log from being taken back unsent
    // (`isDeletedUnsent` in `removals.ts`), or the tick would go with it.
    moved: moved
      .filter(({ from, to }) => from !== log || to !== null)
      .map(({ from, to }) => ({ from, to: to === log ? null : to })),
  };
  const isNothing = !change.records && Object.values(left).every(({ length }) => length === 0);
  return isNothing ? null : { ...change, ...left, newLogs: newLogs?.filter((one) => one !== log) };
}

export const listOfTicks = (change: AdherenceChange): string => `adherence of ${dayOfTicks(change)}`;

// Hermes takes "({ set = …" for an accessor.
const foodsOf = (change: AdherenceChange): string[] => [
  ...(change.set ?? []).map(({ planMealFoodId }) => planMealFoodId),
  ...(change.clear ?? []),
];

/** Behind a failed tick waits only what concerns the same food or log; behind a whole list, the whole day. */
export const thingsOfTicks = (change: AdherenceChange): string[] => {
  const { records, set = [], moved = [] } = change;
  const foods = foodsOf(change);
  const logs = [...set.map(({ mealLogId }) => mealLogId), ...moved.flatMap(({ from, to }) => [from, to])];
  const parts = [...foods, ...logs.flatMap((log) => (log ? entryOfRecord(log) : []))];
  return records ? [listOfTicks(change)] : parts.map((part) => `${part} in ${listOfTicks(change)}`);
};

/** A later tick of the same foods takes the place of one, whichever log it names. */
export const ticksToOutdate = (change: AdherenceChange): string[] =>
  change.records || change.moved?.length
    ? thingsOfTicks(change)
    : foodsOf(change).map((food) => `${food} in ${listOfTicks(change)}`);

/** Shows the ticks in what is cached of their day, whatever form that has. */
export function patchAdherenceCache(cache: CacheEditor, day: string, change: AdherenceChange): void {
  if (!day) return;
  cache.update<Reply<AdherenceDay>>(["nutrition", "adherence", { date: day }], (reply) => {
    const records = withTicks(unwrap(reply)?.records, change).map((record) => {
      // Its meal may have arrived before it, and bears another name by now.
      const arrived = record.mealLogId && recordOfEntry(record.mealLogId);
      return arrived ? { ...record, mealLogId: arrived } : record;
    });
    const after = { logDate: day, planId: change.planId ?? null, records };
    if (!isObject(reply)) return { data: after };
    return "data" in reply
      ? { ...reply, data: { ...fieldsOf(reply.data), ...after } }
      : { ...reply, ...after };
  });
}

/** Lays ticks that are still on their way over their day anew: a meal that they name has just got the server's id. */
export const showTicksAnew = (cache: CacheEditor, day: string): void =>
  cache.update(["nutrition", "adherence", { date: day }], (reply) => reply);
