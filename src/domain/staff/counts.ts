// Ready for use: no screen needs it yet.

import { now } from "@/platform/clock";
import { parseTimestamp, shiftedDate } from "../dates";
import { dateFormatFor } from "../formatters";
import { twoDigits } from "../numbers";

// What staff dashboards count, and how their charts are labelled.

export interface Count<Value> {
  label: Value | "—";
  value: number;
}

const inTextOrder = new Intl.Collator();

/** How many rows there are of each kind, the largest group first. */
export function countBy<Row, Value>(rows: readonly Row[], kindOf: (row: Row) => Value): Count<Value>[] {
  const counts = new Map<Value | "—", number>();
  for (const row of rows) {
    const kind = kindOf(row) || "—";
    counts.set(kind, (counts.get(kind) ?? 0) + 1);
  }
  return [...counts]
    .map(([label, value]) => ({ label, value }))
    .sort((a, b) => b.value - a.value || inTextOrder.compare(String(a.label), String(b.label)));
}

export const topN = <Item>(list: readonly Item[], count = 6): Item[] => list.slice(0, count);

export interface MonthBucket {
  /** "2026-05" */
  key: string;
  year: number;
  /** 0 for January. */
  monthIndex: number;
  value: number;
}

const monthOf = (date: Date): Omit<MonthBucket, "value"> => {
  const [year, monthIndex] = [date.getFullYear(), date.getMonth()];
  return { key: `${year}-${twoDigits(monthIndex + 1)}`, year, monthIndex };
};

/** How many rows were made in each of the last months, the oldest first. */
export function monthlyCounts(
  rows: readonly { createdAt?: string | number | null }[],
  months = 6,
  until = new Date(now()),
): MonthBucket[] {
  const buckets = Array.from({ length: Math.max(0, months) }, (_, index) => ({
    ...monthOf(new Date(until.getFullYear(), until.getMonth() - months + 1 + index, 1)),
    value: 0,
  }));
  const byKey = new Map(buckets.map((bucket) => [bucket.key, bucket]));
  for (const { createdAt } of rows) {
    const made = createdAt ? parseTimestamp(createdAt) : null;
    const bucket = made && byKey.get(monthOf(made).key);
    if (bucket) bucket.value++;
  }
  return buckets;
}

/** "Jan", "Feb" … in the language of the app. */
export const monthLabels = (
  buckets: readonly Pick<MonthBucket, "year" | "monthIndex">[] | null | undefined,
  language: string,
): string[] =>
  (buckets ?? []).map(({ year, monthIndex }) =>
    dateFormatFor(language, { month: "short" }).format(new Date(year, monthIndex, 1)),
  );

export interface WeekdayBucket {
  year?: number | null;
  monthIndex?: number | null;
  dayOfMonth?: number | null;
  /** Without a date: 0 for Sunday. */
  dayIndex?: number | null;
}

function dateOf({ year, monthIndex, dayOfMonth, dayIndex }: WeekdayBucket): Date {
  const hasDate = [year, monthIndex, dayOfMonth].every((part) => typeof part === "number");
  if (hasDate) return new Date(Number(year), Number(monthIndex), Number(dayOfMonth));
  const today = new Date(now());
  return shiftedDate(today, (dayIndex ?? 0) - today.getDay());
}

/** "Mon", "Tue" … in the language of the app. */
export const formatWeekdayLabels = (
  buckets: readonly WeekdayBucket[] | null | undefined,
  language: string,
): string[] =>
  (buckets ?? []).map((bucket) => dateFormatFor(language, { weekday: "short" }).format(dateOf(bucket)));
