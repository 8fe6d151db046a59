import { act, renderHook } from "@testing-library/react-native";
import { enqueueOutbox, outboxCount } from "@/data/device/outbox";
import { savePendingPhotoBlob } from "@/data/device/pending-photos";
import { listRecords, putRecord } from "@/data/device/records";
import { rememberStorageMode } from "@/data/device/storage-mode";
import type { Measurement } from "@/domain/day/records";
import { type MeasurementDay, mergeMeasurementsByDay, weightWithout } from "@/domain/health/measurement-days";
import type { NutritionProfile } from "@/domain/nutrition/records";
import { flushOutbox } from "@/sync/sending/sender";
import { withQueue } from "../../../test/with-queue";
import { useCorrectMeasurementDay, useDeleteMeasurementDay } from "./measurement-days";

const mockServer = {
  measurements: [] as Measurement[],
  profile: {} as NutritionProfile,
  refuses: null as "lists" | "all" | null,
};

const mockFind = (id: unknown) => {
  const stored = mockServer.measurements.find((one) => one.id === id);
  if (!stored) throw Object.assign(new Error("Not found"), { status: 404 });
  return stored;
};
jest.mock("@/data/server/endpoints/body", () => ({
  body: {
    measurements: async () => {
      if (mockServer.refuses) throw Object.assign(new Error("No list"), { status: 500 });
      return { data: mockServer.measurements };
    },
    addMeasurement: async (sent: Measurement) => {
      const made = { ...sent, id: "new" };
      mockServer.measurements.push(made);
      return { data: made };
    },
    updateMeasurement: async (sent: Measurement) => {
      if (mockServer.refuses === "all") throw Object.assign(new Error("Refused"), { status: 400 });
      return { data: Object.assign(mockFind(sent.id), sent) };
    },
    deleteMeasurement: async ({ id }: Measurement) => {
      const stored = mockFind(id);
      mockServer.measurements = mockServer.measurements.filter((one) => one !== stored);
    },
  },
}));
jest.mock("@/data/server/endpoints/nutrition", () => ({
  nutrition: {
    profile: async () => ({ data: mockServer.profile }),
    upsertProfile: async (sent: NutritionProfile) => ({ data: Object.assign(mockServer.profile, sent) }),
  },
}));

const phone = withQueue();
const progress = () => ["clients", "progress", phone.owner];

const MORNING = {
  id: "a",
  date: "2026-05-01T00:00:00.000Z",
  createdAt: "2026-05-01T06:00:00Z",
  weight: 80,
  bodyFat: 20,
};
const EVENING = {
  id: "b",
  date: "2026-05-01T00:00:00.000Z",
  createdAt: "2026-05-01T20:00:00Z",
  weight: 81,
  waist: 90,
};
const BEFORE = { id: "c", date: "2026-04-01", createdAt: "2026-04-01T06:00:00Z", weight: 83 };

/** A day with these check-ins as a screen shows it, and the hooks that change it. */
function dayWith(...records: Measurement[]) {
  mockServer.measurements = structuredClone([...records, BEFORE]);
  mockServer.profile = { goal: "muscleGain", weightKg: 81 };
  mockServer.refuses = null;
  phone.client.setQueryData(progress(), {
    summary: { latestWeight: 81 },
    measurements: [...records, BEFORE],
  });
  const [day] = mergeMeasurementsByDay(records);
  const { result } = renderHook(
    () => ({ correct: useCorrectMeasurementDay(), remove: useDeleteMeasurementDay() }),
    phone,
  );
  return { day: day as MeasurementDay, result };
}

const shown = () => phone.client.getQueryData<{ summary: object; measurements: Measurement[] }>(progress());

test("a correction merges two check-ins of a day into one, and updates the profile", async () => {
  const { day, result } = dayWith(MORNING, EVENING);
  const correction = { day, date: "2026-05-01", values: { weight: 79.5, waist: null }, profileWeight: 79.5 };
  await act(() => result.current.correct.mutateAsync(correction));
  expect(mockServer.measurements).toEqual([
    expect.objectContaining({ id: "b", date: "2026-05-01", weight: 79.5, waist: null, bodyFat: 20 }),
    BEFORE,
  ]);
  expect(mockServer.profile).toEqual({ goal: "muscleGain", weightKg: 79.5 });
});

test("a check-in with photos is only emptied", async () => {
  const withPhoto = { ...MORNING, photos: [{ id: "p" }] };
  const { day, result } = dayWith(withPhoto, EVENING);
  await act(() => result.current.correct.mutateAsync({ day, date: "2026-05-03", values: { weight: 79 } }));
  expect(mockServer.measurements).toMatchObject([
    { id: "a", date: "2026-05-03", weight: null, bodyFat: null, notes: null, photos: [{ id: "p" }] },
    { id: "b", date: "2026-05-03", weight: 79, bodyFat: 20 },
    BEFORE,
  ]);
});

test.each(["was added by another phone", "can't be looked up"])(
  "a photo that %s keeps its check-in",
  async (what) => {
    const { day, result } = dayWith(MORNING, EVENING);
    Object.assign(mockFind("a"), { photos: [{ id: "p" }] });
    mockServer.refuses = what === "can't be looked up" ? "lists" : null;
    await act(() => result.current.remove.mutateAsync(day));
    expect(mockServer.measurements).toMatchObject([
      { id: "a", weight: null, photos: [{ id: "p" }] },
      // If it is unclear whether there are photos, the check-in is only emptied.
      ...(mockServer.refuses ? [{ id: "b", weight: null, waist: null }] : []),
      BEFORE,
    ]);
  },
);

test("an unsent check-in that was deleted is sent without values if a photo depends on it", async () => {
  const { result } = dayWith();
  phone.setOnline(false);
  const { id } = await enqueueOutbox({
    type: "body.addMeasurement",
    body: { date: "2026-05-01", weight: 81 },
  });
  const pendingPhotoId = await savePendingPhotoBlob("aGk=", { measurementId: id });
  await enqueueOutbox({ type: "body.uploadPhoto", body: { pendingPhotoId, measurementId: id } });
  const [day] = mergeMeasurementsByDay([{ ...EVENING, id }]);
  await act(() => result.current.remove.mutateAsync(day as MeasurementDay));
  phone.setOnline(true);
  await act(() => flushOutbox());
  expect(mockServer.measurements).toMatchObject([BEFORE, { date: "2026-05-01", weight: null }]);
});

test("a photo with a queued upload keeps its check-in", async () => {
  const { day, result } = dayWith(MORNING);
  const pendingPhotoId = await savePendingPhotoBlob("aGk=", { measurementId: "a" });
  await enqueueOutbox({ type: "body.uploadPhoto", body: { pendingPhotoId, measurementId: "a" } });
  await act(() => result.current.remove.mutateAsync(day));
  expect(mockServer.measurements).toMatchObject([{ id: "a", weight: null, date: MORNING.date }, BEFORE]);
});

test("offline a deleted day is hidden at once, and the weight before it becomes the latest", async () => {
  const { day, result } = dayWith(MORNING, EVENING);
  phone.setOnline(false);
  await act(() => result.current.remove.mutateAsync(day));
  expect(shown()).toMatchObject({ summary: { latestWeight: 83 }, measurements: [BEFORE] });
  expect(mockServer.measurements).toHaveLength(3);
  phone.setOnline(true);
  await act(() => flushOutbox());
  expect([mockServer.measurements, await outboxCount()]).toEqual([[BEFORE], 0]);
});

test("after the newest weighing is deleted, the profile has the one before it", async () => {
  const { day, result } = dayWith(MORNING, EVENING);
  const before = mergeMeasurementsByDay([BEFORE]);
  const profileWeight = weightWithout(day, [day, ...before]);
  await act(() => result.current.remove.mutateAsync({ ...day, profileWeight }));
  expect(mockServer.measurements).toEqual([BEFORE]);
  expect(mockServer.profile).toEqual({ goal: "muscleGain", weightKg: 83 });
  expect(before.map((one) => [weightWithout(one, [day, ...before]), weightWithout(one, before)])).toEqual([
    [null, null],
  ]);
});

test("a weight entered in the profile since then isn't overwritten when an older day is deleted or corrected", async () => {
  const { day, result } = dayWith(EVENING);
  const profileKey = ["nutrition", "profile", phone.owner];
  mockServer.profile.weightKg = 75;
  phone.client.setQueryData(profileKey, { data: { weightKg: "75.00" } });
  const date = "2026-05-01";
  const waist = { day, date, values: { weight: 81, waist: 88 }, profileWeight: 81 };
  await act(() => result.current.correct.mutateAsync(waist));
  expect(mockServer.profile.weightKg).toBe(75);

  // If the profile has that day's weight, it follows the changes, even while they are queued.
  phone.client.setQueryData(profileKey, { data: { weightKg: "81.00" } });
  phone.setOnline(false);
  const weight = { ...waist, values: { weight: 79 }, profileWeight: 79 };
  await act(() => result.current.correct.mutateAsync(weight));
  await act(() => result.current.remove.mutateAsync({ ...day, weight: 79, profileWeight: 83 }));
  phone.setOnline(true);
  await act(() => flushOutbox());
  expect([mockServer.measurements, mockServer.profile.weightKg]).toEqual([[BEFORE], 83]);

  await act(() => result.current.remove.mutateAsync({ ...day, weight: 81, profileWeight: 60 }));
  expect(mockServer.profile.weightKg).toBe(83);
});

test("if a queued correction is refused, none of the day's check-ins is deleted", async () => {
  const { day, result } = dayWith(MORNING, EVENING);
  phone.setOnline(false);
  await act(() => result.current.correct.mutateAsync({ day, date: "2026-05-01", values: { weight: 79 } }));
  expect(shown()?.measurements).toMatchObject([{ id: "b", weight: 79, bodyFat: 20 }, BEFORE]);
  mockServer.refuses = "all";
  phone.setOnline(true);
  // Retried until the queue drops it.
  for (let tries = 0; tries < 5; tries++) await act(() => flushOutbox({ force: true }));
  expect(await outboxCount()).toBe(0);
  expect(mockServer.measurements).toEqual([MORNING, EVENING, BEFORE]);
});

test("a merged check-in stays deleted even if the newer one that replaced it was deleted unsent", async () => {
  const { day, result } = dayWith(MORNING);
  phone.setOnline(false);
  const { id } = await enqueueOutbox({ type: "body.addMeasurement", body: { date: day.date, weight: 81 } });
  const [both] = mergeMeasurementsByDay([MORNING, { ...EVENING, id }]);
  const correction = { day: both as MeasurementDay, date: "2026-05-01", values: { weight: 79 } };
  await act(() => result.current.correct.mutateAsync(correction));
  const [corrected] = mergeMeasurementsByDay([{ ...EVENING, id, weight: 79 }]);
  await act(() => result.current.remove.mutateAsync(corrected as MeasurementDay));
  phone.setOnline(true);
  await act(() => flushOutbox());
  expect([mockServer.measurements, await outboxCount()]).toEqual([[BEFORE], 0]);
});

test("a check-in that is listed twice while it arrives keeps its correction", async () => {
  const { result } = dayWith();
  phone.setOnline(false);
  const { id } = await enqueueOutbox({
    type: "body.addMeasurement",
    body: { date: "2026-05-01", weight: 81 },
  });
  const [day] = mergeMeasurementsByDay([
    { ...EVENING, id: "new" },
    { ...EVENING, id },
  ]);
  phone.setOnline(true);
  await act(() => flushOutbox());
  const correction = { day: day as MeasurementDay, date: "2026-05-01", values: { weight: 79 } };
  await act(() => result.current.correct.mutateAsync(correction));
  expect(mockServer.measurements).toMatchObject([BEFORE, { id: "new", weight: 79 }]);
});

test("a day corrected before the data were moved to the phone keeps its correction", async () => {
  const { result } = dayWith(MORNING);
  phone.setOnline(false);
  const { id } = await enqueueOutbox({
    type: "body.addMeasurement",
    body: { date: "2026-05-01", weight: 81 },
  });
  const [day] = mergeMeasurementsByDay([MORNING, { ...EVENING, id }]);
  const correction = { day: day as MeasurementDay, date: "2026-05-01", values: { weight: 79 } };
  await act(() => result.current.correct.mutateAsync(correction));
  await putRecord("measurement", MORNING.id, MORNING);
  rememberStorageMode("local");
  await act(() => flushOutbox());
  expect(await listRecords("measurement")).toMatchObject([{ id: "a", weight: 79 }]);
});
