import { enqueueOutbox, listOutbox, rewriteOutbox } from "@/data/device/outbox";
import { correctDay, deleteDay, logWeight } from "@/hooks/day/measurement-days";
import { measurementRepository } from "@/hooks/day/measurements";
import { photoRepository } from "@/hooks/day/photos";
import { changeMeals } from "@/hooks/nutrition/eaten-meals";
import { setNoticePresenter } from "@/platform/notice";
import { FakeServer } from "../../../test/fake-server";
import { withQueue } from "../../../test/with-queue";
import { flushOutbox } from "../sending/sender";

// A weight is mistyped offline, and the server refuses it again and again.

const DAY = "2026-05-01";
let mockServer = new FakeServer(DAY);
let mockIsOnline = true;
jest.mock("@/data/server/api", () => {
  const ask = async (method: string, path: string, body?: never) => {
    if (!mockIsOnline) throw new TypeError("Network request failed");
    return mockServer.answer("ann", method, path, body);
  };
  const sends = (method: string) => (path: string, body: never) => ask(method, path, body);
  const asks = (method: string) => (path: string) => ask(method, path);
  return {
    api: { post: sends("POST"), patch: sends("PATCH"), get: asks("GET"), del: asks("DELETE") },
  };
});
jest.mock("@/data/device/image-compression", () => ({
  PROGRESS_PHOTO_MAX_BYTES: 1000,
  compressImageToDataUrl: async (data: string) => data,
}));

withQueue("ann");
const told = jest.fn();
setNoticePresenter({ error: told });

const weigh = (weight: number) => measurementRepository.addMeasurement({ date: DAY, weight });
const weights = () => mockServer.measurements.map(({ weight }) => weight);
async function goOnline({ force = false } = {}): Promise<void> {
  mockIsOnline = true;
  for (let pass = 0; pass < 5; pass++) {
    jest.setSystemTime(Date.now() + 61_000);
    await flushOutbox({ force });
    await flushOutbox({ force, lane: "photos" });
  }
}

beforeEach(() => {
  jest.useFakeTimers({ doNotFake: ["nextTick", "setImmediate", "queueMicrotask"] });
  mockServer = new FakeServer(DAY);
  mockIsOnline = false;
  told.mockClear();
});
afterEach(() => {
  jest.clearAllTimers();
  jest.useRealTimers();
});

test.each(["ann", "ben"])(
  "a new weight of %s supersedes a refused one, gets its photos, and is never overwritten by it",
  async (clientId) => {
    await measurementRepository.addMeasurement({ clientId, date: DAY, weight: 999 });
    const [wrong] = await listOutbox();
    await photoRepository.uploadPhoto({ measurementId: wrong?.id, angle: "front", imageBase64: "photo" });
    await measurementRepository.addMeasurement({ clientId, date: DAY, weight: 70 });
    await goOnline();
    mockServer.takesAll = true;
    await goOnline({ force: true });
    expect([weights(), await listOutbox(), told.mock.calls]).toEqual([[70], [], []]);
    expect(mockServer.photos).toMatchObject([{ measurementId: mockServer.measurements[0]?.id }]);
  },
);

test("a refused weight is sent with its last correction, even if an earlier one was refused, too", async () => {
  await weigh(999);
  const [wrong] = await listOutbox();
  const day = { id: wrong?.id, date: DAY, sourceIds: [wrong?.id ?? ""] };
  for (const weight of [999, 71]) await correctDay({ day, date: DAY, values: { weight, bodyFat: null } });
  await goOnline();
  expect([weights(), told.mock.calls]).toEqual([[71], []]);
});

test('a refused weight corrected while "Sync now" retries it is sent as corrected', async () => {
  await weigh(999);
  const [wrong] = await listOutbox();
  const day = { id: wrong?.id, date: DAY, sourceIds: [wrong?.id ?? ""] };
  await goOnline();
  void flushOutbox({ force: true });
  await correctDay({ day, date: DAY, values: { weight: 71 } });
  await goOnline();
  expect([weights(), told.mock.calls]).toEqual([[71], []]);
});

test("the profile gets the next day's weight, and a refused one never overwrites it", async () => {
  await logWeight({ date: DAY, weight: 999, entryId: "wrong" });
  await goOnline();
  await logWeight({ date: "2026-05-02", weight: 71, entryId: "right" });
  await goOnline();
  expect([weights(), mockServer.profiles.ann?.weightKg]).toEqual([[71], 71]);
  mockServer.takesAll = true;
  await goOnline({ force: true });
  expect([weights(), mockServer.profiles.ann?.weightKg, await listOutbox()]).toEqual([[999, 71], 71, []]);
});

test("an unticked food stays unticked when the refused tick of another from the same change is retried", async () => {
  const eaten = (mealName: string, ticks: string) => ({
    payload: { mealName, mealTiming: "lunch", foodId: mealName, weight: 100, unit: "g", calories: 50 },
    ticks,
  });
  const [, beans = ""] = await changeMeals({
    date: DAY,
    add: [eaten("poison", "oats"), eaten("beans", "lentils")],
  });
  await goOnline();
  await changeMeals({ date: DAY, remove: [beans], reopen: ["lentils"] });
  await goOnline();
  mockServer.takesAll = true;
  await goOnline({ force: true });
  expect([mockServer.ticks.ann, await listOutbox()]).toMatchObject([[{ planMealFoodId: "oats" }], []]);
});

test("a refused tick that was cleared since is never restored", async () => {
  const set = [{ planMealFoodId: "poison", status: "accepted" as const, mealLogId: "lunch" }];
  await enqueueOutbox({ type: "nutrition.setAdherence", body: { date: DAY, set } });
  await goOnline();
  mockServer.takesAll = true;
  await enqueueOutbox({ type: "nutrition.setAdherence", body: { date: DAY, clear: ["poison"] } });
  await goOnline();
  await goOnline({ force: true });
  expect([mockServer.ticks.ann ?? [], await listOutbox()]).toEqual([[], []]);
});

test("a coach's weight for a client who has left doesn't show forever", async () => {
  await measurementRepository.addMeasurement({ clientId: "ben", date: DAY, weight: 999 });
  // An older version has stopped trying.
  await rewriteOutbox((await listOutbox()).map((entry) => ({ ...entry, attempts: 3 })));
  await goOnline();
  expect(await listOutbox()).toEqual([]);
  expect(told).toHaveBeenCalledTimes(1);
});

test("a refused weight that is deleted leaves the queue silently", async () => {
  await weigh(999);
  const [wrong] = await listOutbox();
  await goOnline();
  expect(await listOutbox()).toMatchObject([{ attempts: 3 }]);
  await deleteDay({ sourceIds: [wrong?.id ?? ""] });
  await goOnline();
  expect([weights(), await listOutbox(), told.mock.calls]).toEqual([[], [], []]);
});
