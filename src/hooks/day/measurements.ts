import { body } from "@/data/server/endpoints/body";
import type { Measurement } from "@/domain/day/records";
import { localAware } from "../core/local-aware";
import type { MeasurementUpdate } from "../core/measurement-changes";
import { mutateWithOutbox } from "../core/mutate-with-outbox";
import { useWrite, type WriteOptions } from "../core/write";
import * as deviceDays from "../device/days";

interface ListParams {
  clientId?: string;
  take?: number;
  limit?: number;
}

/** Body check-ins, wherever they live. */
export const measurementRepository = {
  listMeasurements: (params: ListParams) =>
    localAware(
      () => body.measurements(params),
      () => deviceDays.listMeasurements(params),
    )(),
  addMeasurement: (measurement: Measurement, options?: { onStored?: (entryId: string) => void }) =>
    mutateWithOutbox("body.addMeasurement", measurement, options),
  updateMeasurement: (measurement: MeasurementUpdate) =>
    mutateWithOutbox("body.updateMeasurement", measurement),
};

export const useAddMeasurement = (options?: WriteOptions<Measurement>) =>
  useWrite(
    { write: (measurement: Measurement) => measurementRepository.addMeasurement(measurement) },
    options,
  );

// Nothing uses this yet.
export const useUpdateMeasurement = (options?: WriteOptions<Measurement & { id: string }>) =>
  useWrite({ write: measurementRepository.updateMeasurement }, options);
