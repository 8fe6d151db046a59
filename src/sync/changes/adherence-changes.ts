import { upsertAdherenceRecord, withoutAdherenceRecord } from "@/domain/nutrition/plan-meals";
import type { AdherenceDay, AdherenceRecord } from "@/domain/nutrition/records";
import { type Reply, unwrap } from "@/domain/replies";
import { asRecord, isObject } from "@/domain/values";
import type { CacheEditor } from "../cache/optimistic-updates";
import type { WithNewLogs } from "./outbox-row";
import { entryOfRecord, recordOfEntry } from "./record-ids";

/** Ticks of a day's meal plan: those to set and to clear, or the whole list as a screen has it. */
export interface AdherenceChange extends WithNewLogs {
  date: string;
  planId?: string | null;
  records?: AdherenceRecord[];
  set?: AdherenceRecord[];
  clear?: string[];
  /** Deleted logs. Their ticks are cleared, or move to the log that replaces them. */
  moved?: { from: string; to: string | null }[];
}

/** Whether it sets a tick, accepted or skipped. Otherwise it only clears or moves ticks. */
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

/** The change without the ticks of a log that was dropped; null if nothing is left. */
export function ticksWithout(
  { set = [], clear = [], moved = [], newLogs, ...change }: AdherenceChange,
  log: string,
): AdherenceChange | null {
  const left = {
    set: set.filter(({ mealLogId }) => mealLogId !== log),
    clear,
    // A move from this log to another stays. It keeps the log from being dropped unsent (`isDeletedUnsent` in
    // `sync/queue/rollback.ts`), which would lose the tick.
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

/** A failed tick blocks only changes of the same food or log; a whole list blocks the day. */
export const conflictKeysOfTicks = (change: AdherenceChange): string[] => {
  const { records, set = [], moved = [] } = change;
  const foods = foodsOf(change);
  const logs = [...set.map(({ mealLogId }) => mealLogId), ...moved.flatMap(({ from, to }) => [from, to])];
  const parts = [...foods, ...logs.flatMap((log) => (log ? entryOfRecord(log) : []))];
  return records ? [listOfTicks(change)] : parts.map((part) => `${part} in ${listOfTicks(change)}`);
};

/** A later tick of the same foods supersedes one, whichever log it refers to. */
export const ticksToSupersede = (change: AdherenceChange): string[] =>
  change.records || change.moved?.length
    ? conflictKeysOfTicks(change)
    : foodsOf(change).map((food) => `${food} in ${listOfTicks(change)}`);

/** Optimistic update of the cached day, whatever its format. */
export function patchAdherenceCache(cache: CacheEditor, day: string, change: AdherenceChange): void {
  if (!day) return;
  cache.update<Reply<AdherenceDay>>(["nutrition", "adherence", { date: day }], (reply) => {
    const records = withTicks(unwrap(reply)?.records, change).map((record) => {
      // Its meal may have arrived first, and has the server's id by now.
      const arrived = record.mealLogId && recordOfEntry(record.mealLogId);
      return arrived ? { ...record, mealLogId: arrived } : record;
    });
    const after = { logDate: day, planId: change.planId ?? null, records };
    if (!isObject(reply)) return { data: after };
    return "data" in reply
      ? { ...reply, data: { ...asRecord(reply.data), ...after } }
      : { ...reply, ...after };
  });
}

/** Re-applies pending ticks to their day: a meal they refer to has just got its server id. */
export const reapplyTicks = (cache: CacheEditor, day: string): void =>
  cache.update(["nutrition", "adherence", { date: day }], (reply) => reply);
