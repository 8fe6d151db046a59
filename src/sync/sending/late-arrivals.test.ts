import {
  enqueueTogether,
  listOutbox,
  noteOnOutbox,
  onOutboxLane,
  rememberSyncedServerId,
  withOutboxLock,
} from "@/data/device/outbox";
import { body as bodyRoutes } from "@/data/server/endpoints/body";
import { users } from "@/data/server/endpoints/users";
import { queryKeys } from "@/data/server/query-keys";
import { mergeMeasurementsByDay } from "@/domain/health/measurement-days";
import { measurementRepository } from "@/hooks/day/measurements";
import { progressPhotoItems } from "@/hooks/day/photo-items";
import { photoRepository } from "@/hooks/day/photos";
import { FakeServer, refusal } from "../../../test/fake-server";
import { withQueue } from "../../../test/with-queue";
import { flushOutbox, showQueue } from "./sender";
import { isAwaitingUnanswered, settleUnanswered } from "./settle-unanswered";

// Requests arrive although their responses get lost. Meanwhile the user goes on.

const DAY = "2026-05-01";
const LATE_MS = 30_000;
const mockServer = new FakeServer(DAY);
let mockIsLate = false;
jest.mock("@/data/server/api", () => {
  const ask = async (method: string, path: string, body?: never) => {
    const answer = () => mockServer.answer("ann", method, path, body);
    if (!mockIsLate || method === "GET") return answer();
    setTimeout(answer, LATE_MS);
    throw new TypeError("Network request failed");
  };
  const sends = (method: string) => (path: string, body: never) => ask(method, path, body);
  const asks = (method: string) => (path: string) => ask(method, path);
  return { api: { post: sends("POST"), patch: sends("PATCH"), get: asks("GET"), del: asks("DELETE") } };
});
jest.mock("@/data/device/image-compression", () => ({
  PROGRESS_PHOTO_MAX_BYTES: 1000,
  compressImageToDataUrl: async (data: string) => data,
}));

const phone = withQueue("ann");
const passes = (ms: number) => jest.advanceTimersByTimeAsync(ms);

/** Does something on a bad connection: its requests arrive half a minute later, and get no response. */
async function unanswered(work: () => Promise<unknown>): Promise<void> {
  mockIsLate = true;
  const working = work();
  await passes(1000);
  mockIsLate = false;
  await working;
}

/** Returns the id by which the photo is shown from now on. */
async function takePhoto(): Promise<string> {
  mockServer.answer("ann", "POST", "/measurements", { date: DAY } as never);
  const photo = { measurementId: mockServer.measurements[0]?.id, angle: "front", imageBase64: "photo" };
  await unanswered(() => photoRepository.uploadPhoto(photo));
  const [shown] = await photoRepository.listDevicePhotos();
  return shown?.pendingPhotoId ?? "";
}

beforeEach(() => {
  jest.useFakeTimers({ doNotFake: ["nextTick", "setImmediate", "queueMicrotask"] });
  Object.assign(mockServer, { measurements: [], photos: [], meals: [] });
});
afterEach(() => {
  jest.clearAllTimers();
  jest.useRealTimers();
});

test("a photo whose upload arrives while it is on screen can still be deleted", async () => {
  const photo = await takePhoto();
  await passes(LATE_MS);
  expect(mockServer.photos).toHaveLength(1);
  await passes(10 * 60_000);
  expect([await listOutbox(), await photoRepository.listDevicePhotos()]).toEqual([[], []]);
  await photoRepository.deleteDevicePhoto(photo);
  expect(mockServer.photos).toEqual([]);
});

test("a photo deleted during its upload is deleted on the server before the photo backoff ends", async () => {
  const photo = await takePhoto();
  void photoRepository.deleteDevicePhoto(photo);
  await passes(LATE_MS);
  expect(mockServer.photos).toHaveLength(1);
  await passes(60_000);
  expect([mockServer.photos, await listOutbox()]).toEqual([[], []]);
});

test("a photo that has arrived, but whose later check has failed, can be deleted in the next pass", async () => {
  mockServer.answer("ann", "POST", "/measurements", { date: DAY } as never);
  phone.client.setQueryData(queryKeys.me, { id: phone.owner, storageChoiceAvailable: true });
  // After the upload it can't be checked whether another phone has taken the data over.
  const me = jest.spyOn(users, "me").mockRejectedValue(new TypeError("Network request failed"));
  const photo = { measurementId: mockServer.measurements[0]?.id, angle: "front", imageBase64: "photo" };
  await photoRepository.uploadPhoto(photo);
  me.mockRestore();
  expect(mockServer.photos).toHaveLength(1);
  const [shown] = await photoRepository.listDevicePhotos();
  await photoRepository.deleteDevicePhoto(shown?.pendingPhotoId ?? "");
  await flushOutbox({ lane: "photos" });
  expect([mockServer.photos, await listOutbox()]).toEqual([[], []]);
});

test("a photo that has arrived unanswered shows once: deleting one of two would delete both", async () => {
  const photo = await takePhoto();
  await passes(LATE_MS);
  const [measurement] = mockServer.measurements;
  const photos = [{ id: "before", angle: "back" }, ...mockServer.photos];
  // The day has a second check-in, whose id the merged day gets.
  const evening = { id: "evening", date: DAY, createdAt: new Date(Date.now() + 1000).toISOString() };
  const days = mergeMeasurementsByDay([{ ...measurement, photos }, evening]);
  const shown = progressPhotoItems(await photoRepository.listDevicePhotos(), days);
  expect(mockServer.photos).toHaveLength(1);
  expect(shown.map(({ id }) => id)).toEqual([`pending-${photo}`, "before"]);
  await passes(10 * 60_000);
  expect([mockServer.photos.length, await photoRepository.listDevicePhotos()]).toEqual([1, []]);
});

describe("before a move to the phone", () => {
  /** What the server and the queue hold after the cooldown. `meanwhile` runs during it. */
  async function settled(meanwhile = () => {}) {
    const settling = withOutboxLock(async () => {
      await settleUnanswered();
      const { measurements, photos } = mockServer;
      return { measurements, photos, queue: await listOutbox() };
    });
    await passes(1000);
    expect(isAwaitingUnanswered.get()).toBe(true);
    meanwhile();
    await passes(60_000);
    expect(isAwaitingUnanswered.get()).toBe(false);
    return settling;
  }

  test("unanswered writes have arrived, and have left the queue", async () => {
    await unanswered(() => measurementRepository.addMeasurement({ date: DAY, weight: 70 }));
    expect(await settled()).toMatchObject({ measurements: [{ weight: 70 }], queue: [] });
  });

  test("a deleted photo is deleted on the server, so that it isn't moved", async () => {
    const photo = await takePhoto();
    void photoRepository.deleteDevicePhoto(photo);
    await passes(1000);
    expect(await settled()).toMatchObject({ photos: [], queue: [] });
  });

  test("so is one deleted during the cooldown; if the server refuses, the photo is moved", async () => {
    const photo = await takePhoto();
    const remove = () => void photoRepository.deleteDevicePhoto(photo);
    expect(await settled(remove)).toMatchObject({ photos: [], queue: [] });

    const other = await takePhoto();
    const refused = jest.spyOn(bodyRoutes, "deletePhoto").mockRejectedValue(refusal(403, "Not yours"));
    const { photos, queue } = await settled(() => void photoRepository.deleteDevicePhoto(other));
    refused.mockRestore();
    expect([photos.length, queue.map(({ type }) => type)]).toEqual([1, ["body.deletePhoto"]]);
  });
});

test("a food deleted and logged again isn't deleted in place of the first one, whose response got lost", async () => {
  const payload = { mealName: "Apple", mealTiming: "snack", foodId: "apple", calories: 94, date: DAY };
  const body = { type: "MEAL_COMPLETED", payload };
  for (const _ of ["lost", "again"]) mockServer.answer("ann", "POST", "/nutrition-logs", body as never);
  const again = mockServer.meals[0]?.id ?? "";
  const [lost] = await enqueueTogether([{ type: "nutrition.log", body }]);
  await noteOnOutbox(lost?.id ?? "", { tried: true, knownIds: [] });
  await enqueueTogether([{ type: "nutrition.deleteLog", body: { id: lost?.id } }]);
  // The app was closed right after the second one had arrived, so the persisted weeks still have its placeholder.
  await rememberSyncedServerId("outbox-again", again);
  const [meal] = mockServer.meals;
  const weeks = { data: [{ logDate: DAY, mealLogs: [{ ...meal, id: "outbox-again" }] }] };
  phone.client.setQueryData(["daily-logs", "history", { days: 21, userId: "ann" }], weeks);

  await showQueue();
  await flushOutbox();
  expect([mockServer.meals.map(({ id }) => id), await listOutbox()]).toEqual([[again], []]);
});

test("a photo taken while a move waits for the queue is sent soon, even if the move fails", async () => {
  mockServer.answer("ann", "POST", "/measurements", { date: DAY } as never);
  let endRecords = () => {};
  const records = onOutboxLane("records", () => new Promise<void>((done) => (endRecords = done)));
  const move = withOutboxLock(() => Promise.reject(new TypeError("Network request failed"))).catch(
    () => undefined,
  );
  const photo = { measurementId: mockServer.measurements[0]?.id, angle: "front", imageBase64: "photo" };
  const taken = photoRepository.uploadPhoto(photo);
  await passes(2000);
  await taken;
  endRecords();
  await Promise.all([records, move]);
  await passes(5 * 60_000);
  expect([mockServer.photos.length, await listOutbox()]).toEqual([1, []]);
});
