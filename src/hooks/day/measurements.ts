import { body } from "@/data/server/endpoints/body";
import { queryKeys } from "@/data/server/query-keys";
import type { Measurement } from "@/domain/day/records";
import type { MeasurementDeletion, MeasurementUpdate } from "@/sync/changes/measurement-changes";
import { mutateWithOutbox } from "@/sync/mutate-with-outbox";
import { localAware } from "@/sync/on-device/local-aware";
import * as deviceMeasurements from "@/sync/on-device/measurements";
import { useOwnRead } from "../core/read";
import type { ReadOptions } from "../core/read-options";
import { useWrite, type WriteOptions } from "../core/write";

interface ListParams {
  clientId?: string;
  take?: number;
  limit?: number;
}

/** Body check-ins, on the server or on this device. */
export const measurementRepository = {
  listMeasurements: (params: ListParams) =>
    localAware(
      () => body.measurements(params),
      () => deviceMeasurements.listMeasurements(params),
    )(),
  addMeasurement: (measurement: Measurement, options?: { onStored?: (entryId: string) => void }) =>
    mutateWithOutbox("body.addMeasurement", measurement, options),
  updateMeasurement: (measurement: MeasurementUpdate) =>
    mutateWithOutbox("body.updateMeasurement", measurement),
  /** On the server, a check-in with photos is only emptied. */
  deleteMeasurement: (deletion: MeasurementDeletion) => mutateWithOutbox("body.deleteMeasurement", deletion),
};

// Ready for use: no screen needs it yet.
export const useMeasurements = (params?: ListParams, options?: ReadOptions) =>
  useOwnRead(queryKeys.measurements, measurementRepository.listMeasurements, params, {
    field: "clientId",
    ...options,
  });

export const useAddMeasurement = (options?: WriteOptions<Measurement>) =>
  useWrite(
    { write: (measurement: Measurement) => measurementRepository.addMeasurement(measurement) },
    options,
  );

// Ready for use: no screen needs it yet.
export const useUpdateMeasurement = (options?: WriteOptions<Measurement & { id: string }>) =>
  useWrite({ write: measurementRepository.updateMeasurement }, options);

// Ready for use: no screen needs it yet.
export const useDeleteMeasurement = (options?: WriteOptions<MeasurementDeletion>) =>
  useWrite({ write: measurementRepository.deleteMeasurement }, options);
