import type { DayKey } from "@/platform/today";
import { parseTimestamp } from "../dates";
import { roundTo } from "../numbers";
import { asArray } from "../replies";
import type { HealthDay, SleepStage } from "./records";
import { dayWhere, type ValuesByDay, type ZoneOffset } from "./store-records";

interface Interval {
  start: Date;
  end: Date;
  stage: number;
}

interface Night extends Omit<Interval, "stage"> {
  /** On which it ended. */
  day: DayKey;
  stages: Interval[];
}

/** The store's codes of sleep stages. Others, such as out of bed, are ignored. */
const STAGES: Readonly<Record<number, { isAsleep: boolean; name?: SleepStage["stage"] }>> = {
  1: { isAsleep: false, name: "awake" },
  2: { isAsleep: true },
  4: { isAsleep: true, name: "core" },
  5: { isAsleep: true, name: "deep" },
  6: { isAsleep: true, name: "rem" },
};
const ASLEEP = 2;

export interface SleepRecord {
  startTime?: string;
  endTime?: string;
  endZoneOffset?: ZoneOffset | null;
  stages?: { startTime?: string; endTime?: string; stage?: number }[] | null;
}

function span({ startTime, endTime }: SleepRecord): { start: Date; end: Date } | null {
  const [start, end] = [parseTimestamp(startTime), parseTimestamp(endTime)];
  return start && end && end > start ? { start, end } : null;
}

function nightOf(record: SleepRecord): Night[] {
  const bounds = span(record);
  if (!bounds) return [];
  const stages = asArray(record.stages).flatMap((stage) => {
    const interval = span(stage);
    return interval ? [{ ...interval, stage: Number(stage.stage) }] : [];
  });
  return [{ ...bounds, day: dayWhere(bounds.end, record.endZoneOffset), stages }];
}

const length = ({ start, end }: Pick<Interval, "start" | "end">) => end.getTime() - start.getTime();

/**
 * Deduplicates a night that both a watch and a phone have recorded: a record with stages wins over one without, then
 * the longer one.
 */
function withoutRepeats(nights: Night[]): Night[] {
  const best = nights.sort(
    (a, b) => Number(b.stages.length > 0) - Number(a.stages.length > 0) || length(b) - length(a),
  );
  const kept: Night[] = [];
  for (const night of best)
    if (!kept.some(({ start, end }) => night.start < end && start < night.end)) kept.push(night);
  return kept.sort((a, b) => a.start.getTime() - b.start.getTime());
}

/** Sleep by the day on which it ended, in the time zone where it was recorded. A night and a nap add up. */
export function sleepByDay(records: readonly SleepRecord[]): ValuesByDay {
  const days = new Map<DayKey, Interval[]>();
  for (const { start, end, day, stages } of withoutRepeats(records.flatMap(nightOf))) {
    const intervals = stages.length > 0 ? stages : [{ start, end, stage: ASLEEP }];
    days.set(day, [...(days.get(day) ?? []), ...intervals]);
  }
  return new Map([...days].map(([day, intervals]) => [day, sleepOf(intervals)]));
}

function sleepOf(intervals: Interval[]): HealthDay {
  const sleep: HealthDay = {};
  const asleep = intervals.filter(({ stage }) => STAGES[stage]?.isAsleep);
  const minutes = asleep.reduce((sum, interval) => sum + roundTo(length(interval) / 60_000), 0);
  if (minutes > 0) {
    sleep.sleepMinutes = minutes;
    sleep.sleepStart = new Date(Math.min(...asleep.map(({ start }) => start.getTime()))).toISOString();
    sleep.sleepEnd = new Date(Math.max(...asleep.map(({ end }) => end.getTime()))).toISOString();
  }
  const stages = intervals.flatMap(({ stage, start, end }) => {
    const name = STAGES[stage]?.name;
    return name ? [{ stage: name, start: start.toISOString(), end: end.toISOString() }] : [];
  });
  if (stages.length > 0) sleep.sleepStages = stages;
  return sleep;
}
