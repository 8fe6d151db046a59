import { parseDayKey } from "@/domain/dates";
import type { Measurement, ProgressPhoto } from "@/domain/day/records";
import {
  latestCreatedAt,
  MEASUREMENT_VALUE_FIELDS,
  newestMeasurementsFirst,
} from "@/domain/health/measurement-days";
import { enteredNumber, numberOrZero } from "@/domain/numbers";
import { asArray } from "@/domain/replies";
import type { TextKey } from "@/i18n/translate";
import type { DayKey } from "@/platform/today";
import { inList, inRecord } from "../cache/in-reply";
import type { CacheEditor } from "../cache/optimistic-updates";
import type { QueuedEntry } from "./outbox-row";
import {
  entryOfRecord,
  findLikely,
  isRecord,
  recordOfEntry,
  withOptimistic,
  withServerRecord,
} from "./record-ids";

/** Whether a stored measurement is what a request asked for. */
export const isSameMeasurement = (stored: Measurement, sent: Measurement): boolean =>
  parseDayKey(stored.date) === parseDayKey(sent.date) &&
  MEASUREMENT_VALUE_FIELDS.every((field) => {
    if (!sent[field]) return true;
    return field === "notes"
      ? stored.notes === sent.notes
      : numberOrZero(stored[field]) === numberOrZero(sent[field]);
  });

/** Conflict keys: one for each value that a check-in sets for its day. */
export const valuesOfMeasurement = ({ date, clientId = "", ...values }: Measurement): string[] =>
  MEASUREMENT_VALUE_FIELDS.filter((field) => values[field]).map(
    (field) => `${field} of ${parseDayKey(date)} ${clientId}`,
  );

const inMeasurements = (
  cache: CacheEditor,
  change: (all: Measurement[]) => Measurement[],
  clientId?: string,
): void => cache.update(["body", "measurements", ...(clientId ? [{ clientId }] : [])], inList(change));

interface Progress {
  summary?: object;
  measurements?: Measurement[];
}

/** The server sets `createdAt` on arrival, so a queued check-in sorts after all existing ones. */
const afterAll = (all: readonly Measurement[], { createdAt }: QueuedEntry): string => {
  const latest = latestCreatedAt(all);
  return latest < Date.parse(createdAt) ? createdAt : new Date(latest + 1).toISOString();
};

/** Shows a new measurement in the client's list and in the latest figures of their progress. */
export function showMeasurement(cache: CacheEditor, measurement: Measurement, entry: QueuedEntry): void {
  const clientId = measurement.clientId ?? entry.ownerId;
  const given = Object.fromEntries(
    MEASUREMENT_VALUE_FIELDS.flatMap((field) => (measurement[field] ? [[field, measurement[field]]] : [])),
  );
  const withIt = (all: Measurement[]) => {
    // On the phone a day has one check-in: this one may have been merged into it, and a stale copy lacks its values.
    const record = recordOfEntry(entry.id);
    if (all.some(({ id }) => id && id === record))
      return all.map((one) => (one.id === record ? { ...one, ...given } : one));
    const shown = { ...measurement, id: entry.id, createdAt: afterAll(all, entry), photos: [] };
    return withOptimistic(all, shown, entry, (stored) => isSameMeasurement(stored, measurement));
  };
  inMeasurements(cache, withIt, clientId);
  const inProgress = inRecord((progress: Progress) => {
    const measurements = withIt(progress.measurements ?? []);
    // A coach may enter a weight of last week: then it isn't the latest.
    const latestWeight = measurement.weight ? { latestWeight: latestWeightIn(measurements) } : {};
    return { ...progress, measurements, summary: { ...progress.summary, ...latestWeight } };
  });
  // A progress that was never read shows the new figures alone.
  cache.update(["clients", "progress", clientId], (reply = { measurements: [] }) => inProgress(reply));
}

const latestWeightIn = (measurements: readonly Measurement[]): number | null => {
  const weighed = newestMeasurementsFirst(measurements).find(({ weight }) => enteredNumber(weight));
  return weighed ? numberOrZero(weighed.weight) : null;
};

/** Changes a measurement wherever it shows, and with it the latest weight of the client's progress. */
function changeMeasurement(
  cache: CacheEditor,
  id: string,
  change: (measurement: Measurement) => Measurement[],
): void {
  const changed = (all: Measurement[]) => all.flatMap((one) => (isRecord(id)(one) ? change(one) : [one]));
  inMeasurements(cache, changed);
  cache.update(
    ["clients", "progress"],
    inRecord((progress: Progress) => {
      const { measurements: before, summary } = progress;
      // A coach's cache holds the progress of others too.
      if (!before?.some(isRecord(id))) return progress;
      const measurements = changed(before);
      return {
        ...progress,
        measurements,
        summary: { ...summary, latestWeight: latestWeightIn(measurements) },
      };
    }),
  );
}

export type MeasurementUpdate = Measurement & { id: string };

/** Merges a correction into a measurement; cleared fields are removed. */
export const withCorrection = (
  measurement: Measurement,
  { id: _, ...fields }: MeasurementUpdate,
): Measurement =>
  Object.fromEntries(
    Object.entries({ ...measurement, ...fields }).filter(
      ([, value]) => value !== null && value !== undefined,
    ),
  );

export const showMeasurementUpdate = (cache: CacheEditor, fields: MeasurementUpdate): void =>
  changeMeasurement(cache, fields.id, (one) => [{ ...one, ...fields, id: one.id }]);

/** Clears all values of a check-in, which keeps its photos. */
export const EMPTY_CHECK_IN: Measurement = Object.fromEntries(
  MEASUREMENT_VALUE_FIELDS.map((field) => [field, null]),
);

/** Deletes a check-in, or only empties it if it has photos. */
export interface MeasurementDeletion {
  id: string;
  clientId?: string;
  /** The day that its photos move to, if a correction changes the date. */
  date?: DayKey;
  /** The check-in that holds the day's values from now on. On the phone, with one per day, both may be the same. */
  joins?: string;
}

export const isJoined = ({ id, joins }: MeasurementDeletion): boolean =>
  joins !== undefined && entryOfRecord(joins) === entryOfRecord(id);

/** Hides a deleted check-in. If it has photos, these stay. */
export const hideMeasurement = (cache: CacheEditor, deletion: MeasurementDeletion): void =>
  changeMeasurement(cache, deletion.id, (one) => {
    if (isJoined(deletion)) return [one];
    const { date } = deletion;
    return asArray(one.photos).length > 0 ? [{ ...one, ...EMPTY_CHECK_IN, ...(date && { date }) }] : [];
  });

export interface PhotoDeletion {
  id: string;
  /**
   * Describes an upload whose response may have got lost. `before` joins the ids of the check-in's earlier photos into
   * one string, so that they don't count as dependencies.
   */
  upload?: { measurementId: string; angle: string; before: string };
}

/** Matches a stored photo with an upload: the server's tell only their angle. */
const isSamePhoto = (stored: ProgressPhoto, { angle }: { angle: string }): boolean =>
  (stored.angle ?? "front") === angle;

/** Removes a photo from its check-in, also by the id of its upload. */
export function hidePhoto(cache: CacheEditor, { id, upload }: PhotoDeletion): void {
  const without = (all: Measurement[]) =>
    all.map((one) => {
      const photos = asArray(one.photos);
      const notes = { tried: true, knownIds: upload?.before.split(" ") };
      // A guess, for display only: before the deletion on the server, the pictures are compared.
      const likely =
        upload && isRecord(upload.measurementId)(one)
          ? findLikely(photos, { id, notes }, (photo) => isSamePhoto(photo, upload))
          : null;
      const isIt = isRecord(id);
      return { ...one, photos: photos.filter((photo) => photo !== likely && !isIt(photo)) };
    });
  inMeasurements(cache, without);
  cache.update(
    ["clients", "progress"],
    inRecord((progress: Progress) => ({ ...progress, measurements: without(progress.measurements ?? []) })),
  );
}

export const refusalOfMeasurement = ({ weight }: Measurement): TextKey =>
  weight ? "app.dialog.weight.saveError" : "app.dialog.measure.saveError";

export const replaceMeasurement = (
  cache: CacheEditor,
  { id }: QueuedEntry,
  saved: Measurement | null,
): void => inMeasurements(cache, (all) => withServerRecord(all, id, saved));
