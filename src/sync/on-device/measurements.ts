import { editTime } from "@/data/device/edit-times";
import { getRecord, listRecords, newLocalId, putRecord, removeRecord } from "@/data/device/records";
import { serially } from "@/data/serially";
import type { Measurement } from "@/domain/day/records";
import { mergeMeasurementsByDay, newestMeasurementsFirst } from "@/domain/health/measurement-days";
import { hasValue } from "@/domain/values";
import { isoNow } from "@/platform/clock";
import { dateKey } from "./days";
import { envelope } from "./envelope";
import { applyLimit, type ListParams } from "./lists";

export const listMeasurements = async (params?: ListParams) =>
  envelope(applyLimit(newestMeasurementsFirst(await listRecords<Measurement>("measurement")), params));

/**
 * A day has one measurement: a second one is merged into it, and never erases a value. If several were moved here, it
 * goes into the newest, whose values count.
 */
export const addMeasurement = async (body: Measurement) =>
  envelope(
    await serially("measurements", async () => {
      const date = body.date || isoNow();
      const stored = await listRecords<Measurement>("measurement");
      const [same] = mergeMeasurementsByDay(stored.filter((one) => dateKey(one.date) === dateKey(date)));
      if (!same?.id) {
        const id = newLocalId("measurement");
        return putRecord("measurement", id, { ...body, id, date, createdAt: isoNow(), local: true });
      }
      const given = Object.fromEntries(Object.entries(body).filter(([, value]) => hasValue(value)));
      const held = stored.find(({ id }) => id === same.id);
      return putRecord("measurement", same.id, {
        ...held,
        ...given,
        id: same.id,
        date: same.date,
        updatedAt: editTime(held ?? {}),
      });
    }),
  );

export const updateMeasurement = async (body: Measurement & { id: string }) =>
  envelope(
    await serially("measurements", async () => {
      const stored = await getRecord<Measurement>("measurement", body.id);
      if (!stored) throw new Error("Measurement not found on this device");
      return putRecord("measurement", body.id, { ...stored, ...body, updatedAt: editTime(stored) });
    }),
  );

export async function deleteMeasurement({ id }: { id: string }) {
  await serially("measurements", () => removeRecord("measurement", id));
  return envelope({ id });
}
