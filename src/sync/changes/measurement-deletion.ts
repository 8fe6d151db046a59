import { isRefusal, isServerError } from "@/data/device/failure-kinds";
import { listPendingProgressPhotos } from "@/data/device/pending-photos";
import type { RequestOptions } from "@/data/server/api";
import { body as bodyRoutes } from "@/data/server/endpoints/body";
import { ignoreNotFound } from "@/data/server/endpoints/row";
import { fetchCheckInsUntil, hasCheckIn } from "@/data/server/fetch-until";
import { asArray } from "@/domain/replies";
import { now } from "@/platform/clock";
import { localAwareInQueue } from "../on-device/local-aware";
import { EMPTY_CHECK_IN, isJoined, type MeasurementDeletion } from "./measurement-changes";
import { entryOfRecord } from "./record-ids";

// The server's deletion of a check-in cascades to its photos. So one with photos is only emptied. That is decided just
// before sending: a photo may have been added meanwhile, also by another phone.

/**
 * Whether a check-in has photos; true if in doubt. Pending uploads are checked before the server's list, so that one
 * which arrives in between isn't missed.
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
    const all = await fetchCheckInsUntil(search, options);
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
  // The same record, shown twice while it arrived: its correction would delete it.
  if (isJoined(deletion)) return null;
  return keepsPhotos
    ? bodyRoutes
        .updateMeasurement({ ...EMPTY_CHECK_IN, ...(date && { date }), id }, options)
        .catch(ignoreNotFound)
    : bodyRoutes.deleteMeasurement({ id }, options);
}
