import { isRefusal, isServerError } from "@/data/device/failure-kinds";
import { listPendingProgressPhotos } from "@/data/device/pending-photos";
import type { RequestOptions } from "@/data/server/api";
import { body as bodyRoutes } from "@/data/server/endpoints/body";
import { unlessMissing } from "@/data/server/endpoints/row";
import { checkInsBack, hasCheckIn } from "@/data/server/far-back";
import { asArray } from "@/domain/replies";
import { now } from "@/platform/clock";
import { entryOfRecord } from "./arrivals";
import { localAwareInQueue } from "./local-aware";
import { EMPTIED, isJoined, type MeasurementDeletion } from "./measurement-changes";

// The server deletes a check-in's photos with it. So one that has some only loses its values, and what counts is what it
// has when its turn comes: a photo may have come later, or from another phone.

/**
 * Whether a check-in has photos; in doubt it has. Those that still wait on the phone are asked for first: one that
 * arrives in between stands in the server's list by then.
 */
async function mayHavePhotos(
  { id, clientId }: MeasurementDeletion,
  options: RequestOptions,
): Promise<boolean> {
  const waiting = (await listPendingProgressPhotos()).filter(({ localOnly }) => !localOnly);
  const isItself = (other: string | null) => other !== null && entryOfRecord(other) === entryOfRecord(id);
  if (waiting.some(({ measurementId }) => isItself(measurementId))) return true;
  try {
    const search = { clientId: clientId ?? options.owner, isEnough: hasCheckIn(id), since: now() };
    const all = await checkInsBack(search, options);
    const itself = all.find((one) => one.id === id);
    return !itself || asArray(itself.photos).length > 0;
  } catch (error) {
    if (isRefusal(error) || isServerError(error)) return true;
    throw error;
  }
}

interface Decided extends MeasurementDeletion {
  keepsPhotos?: boolean;
}

export const decideOnPhotos = {
  read: (deletion: MeasurementDeletion, options: RequestOptions): Promise<boolean> =>
    localAwareInQueue(
      () => mayHavePhotos(deletion, options),
      async () => false,
    ),
  form: (deletion: MeasurementDeletion, keepsPhotos: boolean): Decided => ({ ...deletion, keepsPhotos }),
};

export async function removeMeasurement(deletion: Decided, options: RequestOptions): Promise<unknown> {
  const { id, date, keepsPhotos } = deletion;
  // One that showed twice while it arrived: its correction would delete it.
  if (isJoined(deletion)) return null;
  return keepsPhotos
    ? bodyRoutes.updateMeasurement({ ...EMPTIED, ...(date && { date }), id }, options).catch(unlessMissing)
    : bodyRoutes.deleteMeasurement({ id }, options);
}
