import { upsertAdherenceRecord, withoutAdherenceRecord } from "@/domain/nutrition/plan-meals";
import type { AdherenceDay, AdherenceRecord } from "@/domain/records";
import { type Reply, unwrap } from "@/domain/replies";
import type { CacheEditor } from "./changes";

/** Ticks of a day's meal plan: those to set and to clear, or the whole list as a screen has it. */
export interface AdherenceChange {
  date: string;
  planId?: string | null;
  records?: AdherenceRecord[];
  set?: AdherenceRecord[];
  clear?: string[];
}

export const dayOfTicks = ({ date }: AdherenceChange): string => String(date ?? "").slice(0, 10);

/** A day's list after the change. */
export function withTicks(
  records: AdherenceRecord[] | null | undefined,
  { records: whole, set = [], clear = [] }: AdherenceChange,
): AdherenceRecord[] {
  const cleared = clear.reduce(withoutAdherenceRecord, whole ?? records ?? []);
  return set.reduce((all, record) => upsertAdherenceRecord(all, record.planMealFoodId, record), cleared);
}

export const listOfTicks = (change: AdherenceChange): string => `adherence of ${dayOfTicks(change)}`;

/** Behind a failed tick waits only the same food; behind a whole list, the whole day. */
export const thingsOfTicks = (change: AdherenceChange): string[] => {
  const { records, set = [], clear = [] } = change;
  const foods = [...set.map(({ planMealFoodId }) => planMealFoodId), ...clear];
  return records ? [listOfTicks(change)] : foods.map((food) => `${food} in ${listOfTicks(change)}`);
};

const asRecord = (value: unknown): object | null =>
  typeof value === "object" && value !== null ? value : null;

/** Shows the ticks in what is cached of their day, whatever form that has. */
export function patchAdherenceCache(cache: CacheEditor, day: string, change: AdherenceChange): void {
  if (!day) return;
  cache.update(["nutrition", "adherence", { date: day }], (reply: unknown) => {
    const records = withTicks(unwrap(reply as Reply<AdherenceDay>)?.records, change);
    const after = { logDate: day, planId: change.planId ?? null, records };
    const envelope = asRecord(reply);
    if (envelope && !("data" in envelope)) return { ...envelope, ...after };
    return { ...envelope, data: { ...asRecord(envelope?.data), ...after } };
  });
}
