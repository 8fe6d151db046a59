import { randomUUID } from "node:crypto";
import { z } from "zod";
import type { Measurement, ProgressPhoto } from "@/domain/day/records";
import { createAccess } from "../access";
import { bodyOf, found, type Platform, queryOf, refuse, signedIn, wrapped } from "../app";
import { createMedia } from "../media";
import { count, day, type FieldsOf, numeric, text } from "../shapes";
import type { Store } from "../store";

export type StoredPhoto = ProgressPhoto & { id: string; measurementId: string; url: string };
export type StoredMeasurement = Measurement & {
  id: string;
  clientId: string;
  date: string;
  createdAt: string;
};

const values = {
  weight: numeric.optional(),
  height: numeric.optional(),
  bodyFat: numeric.optional(),
  neck: numeric.optional(),
  shoulders: numeric.optional(),
  chest: numeric.optional(),
  arms: numeric.optional(),
  waist: numeric.optional(),
  hips: numeric.optional(),
  thighs: numeric.optional(),
  calves: numeric.optional(),
  notes: z.string().nullable().optional(),
  clientId: text.optional(),
} satisfies FieldsOf<Measurement, "date" | "weightKg" | "photos">;

const photoSchema = z.object({
  measurementId: text,
  angle: z.enum(["front", "back", "side_left", "side_right"]),
  imageBase64: text,
  caption: z.string().optional(),
});

export const measurementTable = (store: Store) => store.table<StoredMeasurement>("measurements");
export const photoTable = (store: Store) => store.table<StoredPhoto>("photos");

/** A person's check-ins, newest first, each with its photos. */
export function measurementsOf(store: Store, clientId: string): StoredMeasurement[] {
  const photos = photoTable(store).all();
  return measurementTable(store)
    .filter((measurement) => measurement.clientId === clientId)
    .sort((a, b) =>
      b.date === a.date ? b.createdAt.localeCompare(a.createdAt) : b.date.localeCompare(a.date),
    )
    .map((measurement) => ({
      ...measurement,
      photos: photos.filter(({ measurementId }) => measurementId === measurement.id),
    }));
}

export function registerMeasurements({ api, store }: Platform): void {
  const measurements = measurementTable(store);
  const photos = photoTable(store);
  const media = createMedia(store);
  const { readingOf, subjectOf } = createAccess({ store });

  api.get("/measurements", (c) => {
    const query = queryOf(
      c,
      z.object({ clientId: text.optional(), take: count.optional(), limit: count.optional() }),
    );
    const list = measurementsOf(...readingOf(c, query.clientId));
    return c.json(wrapped(list.slice(0, query.take || query.limit || undefined)));
  });

  api.post("/measurements", async (c) => {
    const { clientId, ...body } = await bodyOf(c, z.object({ ...values, date: day }));
    const createdAt = new Date().toISOString();
    const measurement = {
      ...body,
      id: randomUUID(),
      clientId: subjectOf(c, clientId),
      createdAt,
      updatedAt: createdAt,
    };
    return c.json(wrapped({ ...measurements.put(measurement), photos: [] }), 201);
  });

  api.patch("/measurements", async (c) => {
    const {
      id,
      clientId: _clientId,
      ...changes
    } = await bodyOf(c, z.object({ ...values, id: text, date: day.optional() }));
    subjectOf(c, found(measurements.get(id), "Measurement").clientId);
    measurements.update(id, { ...changes, updatedAt: new Date().toISOString() });
    return c.json(wrapped(measurements.get(id)));
  });

  api.delete("/measurements", (c) => {
    const { id } = queryOf(c, z.object({ id: text }));
    subjectOf(c, found(measurements.get(id), "Measurement").clientId);
    measurements.remove(id);
    for (const photo of photos.filter(({ measurementId }) => measurementId === id)) {
      media.forget(photo.url);
      photos.remove(photo.id);
    }
    return c.json(wrapped({ id }));
  });

  api.post("/photos", async (c) => {
    signedIn(c);
    const { imageBase64, ...body } = await bodyOf(c, photoSchema);
    subjectOf(c, found(measurements.get(body.measurementId), "Measurement").clientId);
    if (imageBase64.length > 4_000_000) refuse(413, "The photo is too large", "TOO_LARGE");
    const photo = {
      ...body,
      id: randomUUID(),
      url: media.keep(imageBase64),
      uploadedAt: new Date().toISOString(),
    };
    return c.json(photos.put(photo), 201);
  });

  api.delete("/photos", (c) => {
    signedIn(c);
    const { id } = queryOf(c, z.object({ id: text }));
    const photo = found(photos.get(id), "Photo");
    subjectOf(c, found(measurements.get(photo.measurementId), "Measurement").clientId);
    media.forget(photo.url);
    photos.remove(id);
    return c.json({ id });
  });
}
