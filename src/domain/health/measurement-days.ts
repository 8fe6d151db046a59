import type { DayKey } from "@/platform/today";
import { allFields } from "../all-fields";
import { parseDayKey, parseTimestamp, parseWallTime } from "../dates";
import type { Measurement } from "../day/records";
import { enteredNumber } from "../numbers";
import { asArray } from "../replies";
import { recordsIn } from "../training/lists";
import { hasValue } from "../values";

/** The measurements of one day as one entry. */
export interface MeasurementDay extends Measurement {
  /** The records that it was made from, oldest first. */
  sourceIds: string[];
}

type NoValue = "id" | "clientId" | "date" | "photos" | "createdAt" | "updatedAt" | "local";

/**
 * The value fields of a check-in, in the order in which lists name them. `weightKg` is left out: only `newestMeasured`
 * reads it.
 */
export const MEASUREMENT_VALUE_FIELDS = allFields<Exclude<keyof Measurement, NoValue | "weightKg">>({
  weight: true,
  height: true,
  bodyFat: true,
  chest: true,
  waist: true,
  hips: true,
  arms: true,
  thighs: true,
  neck: true,
  shoulders: true,
  calves: true,
  notes: true,
});

/** The day that a measurement belongs to; empty if it has no valid date. */
export const measurementDayKey = (date: unknown): DayKey =>
  parseDayKey(date) ?? parseTimestamp(date)?.toISOString().slice(0, 10) ?? "";

interface Dated {
  record: Measurement;
  time: number;
  createdAt: number;
}

/**
 * A cache of parsed dates: parsing takes most of the time here, and a long queue sorts the same records again for each
 * of its entries.
 */
const known = new WeakMap<Measurement, Dated>();

function dated(record: Measurement): Dated {
  const one = known.get(record) ?? {
    record,
    time: parseWallTime(record.date)?.getTime() ?? 0,
    createdAt: parseTimestamp(record.createdAt)?.getTime() ?? 0,
  };
  known.set(record, one);
  return one;
}

const oldestFirst = (a: Dated, b: Dated) => a.time - b.time || a.createdAt - b.createdAt;

/** Records of one day may have the same date without a time: `createdAt` then decides. */
export const newestMeasurementsFirst = (records: readonly Measurement[]): Measurement[] =>
  records
    .map(dated)
    .sort((a, b) => oldestFirst(b, a))
    .map(({ record }) => record);

/** The latest `createdAt` of the records; 0 if none has one. */
export const latestCreatedAt = (records: readonly Measurement[]): number =>
  Math.max(0, ...records.map((record) => dated(record).createdAt));

/** Merges a day's records: for each field the newest value that isn't empty, and the photos of all. */
function merged(records: Measurement[], newest: Measurement): MeasurementDay {
  const sourceIds = records.flatMap(({ id }) => id ?? []);
  if (records.length === 1) return { ...newest, sourceIds };
  const values = records.map((record) =>
    Object.fromEntries(
      MEASUREMENT_VALUE_FIELDS.flatMap((field) => (hasValue(record[field]) ? [[field, record[field]]] : [])),
    ),
  );
  return Object.assign({}, newest, ...values, {
    photos: records.flatMap(({ photos }) => asArray(photos)),
    sourceIds,
  });
}

/** One entry for each day, newest first. A record without a valid date stays separate. */
export function mergeMeasurementsByDay(
  measurements: readonly Measurement[] | null | undefined,
): MeasurementDay[] {
  const days = new Map<string, Dated[]>();
  for (const record of recordsIn(measurements)) {
    const key = measurementDayKey(record.date) || `record ${record.id}`;
    const ofDay = days.get(key) ?? [];
    ofDay.push(dated(record));
    days.set(key, ofDay);
  }
  return [...days.values()]
    .flatMap((ofDay) => {
      const sorted = ofDay.sort(oldestFirst);
      const newest = sorted.at(-1);
      return newest
        ? [
            {
              ...newest,
              entry: merged(
                sorted.map(({ record }) => record),
                newest.record,
              ),
            },
          ]
        : [];
    })
    .sort((a, b) => oldestFirst(b, a))
    .map(({ entry }) => entry);
}

/** The other records of the day, which have to be removed when the entry is saved to its own record. */
export const extraSourceIdsOf = ({ id, sourceIds }: MeasurementDay): string[] =>
  sourceIds.filter((source) => source && source !== id);

/**
 * Whether an entry can't move to a day because that has one of its own: the two would be merged, and moving back would
 * take both along. An empty record, left over from a deleted day, doesn't count.
 */
export const isDayTaken = (
  day: DayKey,
  { date, sourceIds }: MeasurementDay,
  days: readonly MeasurementDay[],
): boolean =>
  day !== measurementDayKey(date) &&
  days.some(
    (other) =>
      measurementDayKey(other.date) === day &&
      !other.sourceIds.some((id) => sourceIds.includes(id)) &&
      (asArray(other.photos).length > 0 || MEASUREMENT_VALUE_FIELDS.some((field) => hasValue(other[field]))),
  );

/** Compares the dates, since a queued entry gets another id when it reaches the server. */
const isSameDay = (one: MeasurementDay, other: MeasurementDay): boolean =>
  measurementDayKey(one.date) === measurementDayKey(other.date);

/** Expects the days newest first. */
const newestWeighing = (days: readonly MeasurementDay[]): MeasurementDay | undefined =>
  days.find(({ date, weight }) => date && enteredNumber(weight) !== null);

/** Whether the current weight is that of a day. */
export function isNewestWeighing(day: MeasurementDay, days: readonly MeasurementDay[]): boolean {
  const newest = newestWeighing(days);
  return newest !== undefined && isSameDay(newest, day);
}

/** The current weight after a day is deleted; null if it doesn't change, or if none is left. */
export function weightWithout(day: MeasurementDay, days: readonly MeasurementDay[]): number | null {
  if (!isNewestWeighing(day, days)) return null;
  return enteredNumber(newestWeighing(days.filter((other) => !isSameDay(other, day)))?.weight);
}
