import type { DayKey } from "@/platform/today";
import { allFields } from "../all-fields";
import { readMoment, storedDay, writtenDate } from "../dates";
import type { Measurement } from "../day/records";
import { enteredNumber } from "../numbers";
import { asArray } from "../replies";
import { recordsIn } from "../training/lists";
import { isGiven } from "../values";

/** The measurements of one day as one entry. */
export interface MeasurementDay extends Measurement {
  /** The records that it was made from, oldest first. */
  sourceIds: string[];
}

type NoValue = "id" | "clientId" | "date" | "photos" | "createdAt" | "updatedAt" | "local";

/** What a check-in says, in the order in which lists name it. Nothing reads `weightKg`. */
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

/** The day that a measurement belongs to; empty when its date says none. */
export const measurementDayKey = (date: unknown): DayKey =>
  storedDay(date) ?? readMoment(date)?.toISOString().slice(0, 10) ?? "";

interface Dated {
  record: Measurement;
  time: number;
  createdAt: number;
}

/** Reading dates takes most of the time here, and a long queue comes back to the same records for each of its entries. */
const known = new WeakMap<Measurement, Dated>();

function dated(record: Measurement): Dated {
  const one = known.get(record) ?? {
    record,
    time: writtenDate(record.date)?.getTime() ?? 0,
    createdAt: readMoment(record.createdAt)?.getTime() ?? 0,
  };
  known.set(record, one);
  return one;
}

const oldestFirst = (a: Dated, b: Dated) => a.time - b.time || a.createdAt - b.createdAt;

/** Those of one day may all bear its date alone: then the one made last is the newest. */
export const newestMeasurementsFirst = (records: readonly Measurement[]): Measurement[] =>
  records
    .map(dated)
    .sort((a, b) => oldestFirst(b, a))
    .map(({ record }) => record);

/** When the last of them was made; 0 if none says it. */
export const lastMade = (records: readonly Measurement[]): number =>
  Math.max(0, ...records.map((record) => dated(record).createdAt));

/** Each field ends with the day's newest value that says something; the pictures of all records stay. */
function joined(records: Measurement[], newest: Measurement): MeasurementDay {
  const sourceIds = records.flatMap(({ id }) => id ?? []);
  if (records.length === 1) return { ...newest, sourceIds };
  const values = records.map((record) =>
    Object.fromEntries(
      MEASUREMENT_VALUE_FIELDS.flatMap((field) => (isGiven(record[field]) ? [[field, record[field]]] : [])),
    ),
  );
  return Object.assign({}, newest, ...values, {
    photos: records.flatMap(({ photos }) => asArray(photos)),
    sourceIds,
  });
}

/** One entry for each day, newest first. A record whose date says no day stands alone. */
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
              entry: joined(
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

/** The other records of the day: whoever saves the entry to its own record removes them. */
export const extraSourceIdsOf = ({ id, sourceIds }: MeasurementDay): string[] =>
  sourceIds.filter((source) => source && source !== id);

/**
 * Whether an entry can't move to a day because that has one of its own: the two would be one from then on, and the way
 * back would take both along. What stays of a deleted day without a photo is no entry.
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
      (asArray(other.photos).length > 0 || MEASUREMENT_VALUE_FIELDS.some((field) => isGiven(other[field]))),
  );

/** Of days that stand newest first. */
export const newestWeighing = (days: readonly MeasurementDay[]): MeasurementDay | undefined =>
  days.find(({ date, weight }) => date && enteredNumber(weight) !== null);

/** The weight that counts once a day is deleted; null if it stays as it is, or if none is left. */
export function weightWithout(day: MeasurementDay, days: readonly MeasurementDay[]): number | null {
  if (newestWeighing(days)?.id !== day.id) return null;
  return enteredNumber(newestWeighing(days.filter(({ id }) => id !== day.id))?.weight);
}
