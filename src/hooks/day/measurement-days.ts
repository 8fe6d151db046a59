import {
  extraSourceIdsOf,
  MEASUREMENT_VALUE_FIELDS,
  type MeasurementDay,
} from "@/domain/health/measurement-days";
import { ALONG_WITH_WEIGHT } from "@/domain/nutrition/profile-values";
import type { Measurement } from "@/domain/records";
import { asArray } from "@/domain/replies";
import type { DayKey } from "@/platform/today";
import { entryOfRecord } from "../core/arrivals";
import { mutateWithOutbox } from "../core/mutate-with-outbox";
import { isQueued } from "../core/outbox-row";
import { useWrite, type WriteOptions } from "../core/write";
import { measurementRepository } from "./measurements";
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

type Step = () => Promise<unknown>;

/** One after another, until one is refused. Once something waits in the queue, nobody waits for the rest. */
async function inTurn(steps: readonly Step[]): Promise<void> {
  for (const [index, step] of steps.entries()) {
    if (!isQueued(await step())) continue;
    await Promise.all(steps.slice(index + 1).map((next) => next()));
    return;
  }
}

const takingOut = (id: string, keepsPhotos: boolean, rest: { date?: DayKey; after?: string } = {}): Step =>
  keepsPhotos
    ? () => measurementRepository.updateMeasurement({ ...EMPTIED, ...rest, id })
    : () => measurementRepository.deleteMeasurement({ id, after: rest.after });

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
  const answer = await measurementRepository.updateMeasurement({
    id,
    clientId,
    date,
    ...(others.length > 0 && { bodyFat, height, notes }),
    ...values,
  });
  // The others hold the day's values until this one has arrived.
  const after = isQueued(answer) ? answer.outboxEntryId : undefined;
  const steps = others.map((other) => takingOut(other, keepsPhotos, { date, after }));
  if (profileWeight)
    steps.push(() =>
      mutateWithOutbox("nutrition.upsertProfile", {
        change: { weightKg: profileWeight },
        along: ALONG_WITH_WEIGHT,
      }),
    );
  await inTurn(steps);
}

async function deleteDay(day: MeasurementDay): Promise<void> {
  const keepsPhotos = await hasPhotos(day);
  await inTurn(idsOf(day).map((id) => takingOut(id, keepsPhotos)));
}

export const useCorrectMeasurementDay = (options?: WriteOptions<DayCorrection, void>) =>
  useWrite({ write: correctDay }, options);

export const useDeleteMeasurementDay = (options?: WriteOptions<MeasurementDay, void>) =>
  useWrite({ write: deleteDay }, options);
