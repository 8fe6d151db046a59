import {
  extraSourceIdsOf,
  MEASUREMENT_VALUE_FIELDS,
  type MeasurementDay,
} from "@/domain/health/measurement-days";
import { ALONG_WITH_WEIGHT } from "@/domain/nutrition/profile-values";
import type { Measurement } from "@/domain/records";
import { asArray } from "@/domain/replies";
import { randomId } from "@/platform/random";
import type { DayKey } from "@/platform/today";
import { entryOfRecord } from "../core/arrivals";
import { mutateTogether, type PartOfChange } from "../core/mutate-with-outbox";
import { useWrite, type WriteOptions } from "../core/write";
import { photoRepository } from "./photos";

// A day on screen may stand for several check-ins. Correcting it leaves one of them, and deleting it none. But the
// server deletes a check-in's photos with it: on a day that has some, the check-in stays and only loses its values.

const idsOf = ({ id, sourceIds }: MeasurementDay): string[] =>
  sourceIds.length > 0 ? sourceIds : [id ?? ""].filter(Boolean);

async function hasPhotos(day: MeasurementDay): Promise<boolean> {
  if (asArray(day.photos).length > 0) return true;
  const entries = idsOf(day).map(entryOfRecord);
  const onDevice = await photoRepository.listDevicePhotos();
  return onDevice.some(
    ({ measurementId, localOnly }) =>
      !localOnly && measurementId !== null && entries.includes(entryOfRecord(measurementId)),
  );
}

const EMPTIED: Measurement = Object.fromEntries(MEASUREMENT_VALUE_FIELDS.map((field) => [field, null]));

const takingOut = (id: string, keepsPhotos: boolean, date?: DayKey): PartOfChange =>
  keepsPhotos
    ? { type: "body.updateMeasurement", body: { ...EMPTIED, ...(date && { date }), id } }
    : { type: "body.deleteMeasurement", body: { id } };

export interface DayCorrection {
  day: MeasurementDay;
  date: DayKey;
  /** What the form holds: null for an emptied field. */
  values: Measurement;
  clientId?: string;
  /** The newest weighing was corrected: the profile takes over its weight. */
  profileWeight?: number | null;
}

async function correctDay({ day, date, values, clientId, profileWeight }: DayCorrection): Promise<void> {
  const { id, bodyFat = null, height = null, notes = null } = day;
  if (!id) throw new Error("A day without a check-in can't be corrected");
  const others = extraSourceIdsOf(day);
  const keepsPhotos = others.length > 0 && (await hasPhotos(day));
  const correction = randomId("outbox");
  // The others hold the day's values until this one has arrived.
  const after = [correction];
  const whole = others.length > 0 ? { bodyFat, height, notes } : {};
  await mutateTogether([
    { id: correction, type: "body.updateMeasurement", body: { id, clientId, date, ...whole, ...values } },
    ...others.map((other) => ({ ...takingOut(other, keepsPhotos, date), after })),
    ...(profileWeight ? [{ ...weighing(profileWeight), after }] : []),
  ]);
}

const weighing = (weightKg: number): PartOfChange => ({
  type: "nutrition.upsertProfile",
  body: { change: { weightKg }, along: ALONG_WITH_WEIGHT },
});

async function deleteDay(day: MeasurementDay): Promise<void> {
  const keepsPhotos = await hasPhotos(day);
  await mutateTogether(idsOf(day).map((id) => takingOut(id, keepsPhotos)));
}

export const useCorrectMeasurementDay = (options?: WriteOptions<DayCorrection, void>) =>
  useWrite({ write: correctDay }, options);

export const useDeleteMeasurementDay = (options?: WriteOptions<MeasurementDay, void>) =>
  useWrite({ write: deleteDay }, options);
