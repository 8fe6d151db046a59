import { importRecords } from "@/data/device/export-file";
import { listOutbox, outboxCount } from "@/data/device/outbox";
import { listPendingProgressPhotos, savePendingPhotoBlob } from "@/data/device/pending-photos";
import { rememberStorageMode } from "@/data/device/storage-mode";
import * as stores from "@/data/device/stores";
import type { DailyLog } from "@/domain/day/records";
import { type Reply, unwrap } from "@/domain/replies";
import { setNoticePresenter } from "@/platform/notice";
import { withQueue } from "../../../test/with-queue";
import { mutateWithOutbox } from "../mutate-with-outbox";
import { getDailyLog } from "../on-device/days";
import { isQueued, isSavedOffline } from "../queued-write-result";
import { flushOutbox, showWaitingEntries } from "./sender";

// A slow server: the test settles each request.
const mockRequests: { path: string; body: unknown; answer: (what: unknown) => void }[] = [];
const mockRead: Record<string, unknown> = {};
jest.mock("@/data/server/api", () => {
  const send = (path: string, body: unknown) =>
    new Promise((settle, refuse) => {
      const answer = (what: unknown) => (what instanceof Error ? refuse(what) : settle(what));
      mockRequests.push({ path, body, answer });
    });
  const get = async (path: string) => mockRead[path.split("?")[0] ?? ""] ?? { data: [] };
  return { api: { get, post: send, put: send, patch: send, del: send } };
});
jest.mock("@/data/device/image-compression", () => ({ PROGRESS_PHOTO_MAX_BYTES: 1000 }));

const phone = withQueue();
const told = jest.fn();
setNoticePresenter({ error: told });

const passes = (ms: number) => jest.advanceTimersByTimeAsync(ms);
const answer = async (what: unknown) => {
  mockRequests.shift()?.answer(what);
  await passes(0);
};
const refusal = (status: number, message: string) => Object.assign(new Error(message), { status });

beforeEach(() => {
  jest.useFakeTimers({ doNotFake: ["nextTick", "setImmediate", "queueMicrotask"] });
  mockRequests.length = 0;
  told.mockClear();
});
afterEach(() => {
  jest.clearAllTimers();
  jest.useRealTimers();
});

const DAY = "2026-05-01";
const glass = { date: DAY, drinkLog: { id: "water", liters: 0.25, loggedAt: `${DAY}T09:00:00.000Z` } };
const dayKey = ["daily-logs", { date: DAY, userId: phone.owner }];
const litersShown = () =>
  unwrap(phone.client.getQueryData<Reply<DailyLog>>(dayKey))?.lifestyleMetrics?.waterLiters;

test("a glass shows before the first fetch, and counts as saved after a second, but not as pending", async () => {
  void phone.client
    .fetchQuery({ queryKey: dayKey, queryFn: () => new Promise(() => undefined) })
    .catch(() => {});
  const logging = mutateWithOutbox("dailyLogs.upsert", glass);
  const next = mutateWithOutbox("dailyLogs.upsert", { date: DAY, moodScore: 4 });
  expect(litersShown()).toBe(0.25);
  await passes(1100);
  // The write behind it doesn't wait any longer either. Neither counts as saved offline, since their first tries
  // haven't ended.
  const answers = [await logging, await next];
  expect([...answers.map(isQueued), ...answers.map(isSavedOffline), await outboxCount()]).toEqual([
    true,
    true,
    false,
    false,
    0,
  ]);
  await answer({ data: {} });
  await answer({ data: {} });
  expect([await listOutbox(), told.mock.calls, litersShown()]).toEqual([[], [], 0.25]);
});

test("the first glass of a day that isn't cached is added to the health platform's water", async () => {
  mockRead["/integrations/health/day"] = { data: { waterLiters: 0.8 } };
  void mutateWithOutbox("dailyLogs.upsert", glass);
  await passes(10);
  expect(mockRequests[0]?.body).toMatchObject({ waterLiters: 1.05 });
  delete mockRead["/integrations/health/day"];
  await answer({ data: {} });
});

test("refused after it counted as saved, a glass is rolled back, and a notice says what and why", async () => {
  phone.client.setQueryData(dayKey, { data: { lifestyleMetrics: { waterLiters: 1 } } });
  void mutateWithOutbox("dailyLogs.upsert", glass);
  await passes(1100);
  expect(litersShown()).toBe(1.25);
  await answer(refusal(400, "This day is closed"));
  expect([litersShown(), await listOutbox()]).toEqual([1, []]);
  expect(told.mock.calls).toEqual([
    [
      "Couldn't log your drink. Please try again.",
      expect.objectContaining({ description: "This day is closed" }),
    ],
  ]);
});

test("a glass that the phone can't store doesn't show as logged", async () => {
  phone.client.setQueryData(dayKey, { data: { lifestyleMetrics: { waterLiters: 1 } } });
  jest.spyOn(stores, "setTogether").mockRejectedValueOnce(new Error("Full"));
  const logging = mutateWithOutbox("dailyLogs.upsert", glass);
  expect(litersShown()).toBe(1.25);
  await expect(logging).rejects.toThrow("Full");
  expect(litersShown()).toBe(1);
});

test("a workout refused after it counted as saved stays in the queue", async () => {
  void mutateWithOutbox("workoutLogs.create", { workoutDate: `${DAY}T08:00:00.000Z` });
  await passes(1100);
  await answer(refusal(400, "No"));
  expect([told.mock.calls, await outboxCount()]).toEqual([[], 1]);
});

test.each([
  [404, "Measurement not found"],
  [503, "Photo storage is not configured"],
])(
  "a photo refused after it counted as saved stays on the phone, and isn't retried (%i)",
  async (status, why) => {
    const photo = { measurementId: "m1", angle: "front" };
    const pendingPhotoId = await savePendingPhotoBlob("data:image/jpeg;base64,aGk=", photo);
    void mutateWithOutbox("body.uploadPhoto", { ...photo, pendingPhotoId });
    await passes(1100);
    await answer(refusal(status, why));
    expect(await listOutbox()).toEqual([]);
    expect(await listPendingProgressPhotos()).toContainEqual(
      expect.objectContaining({ pendingPhotoId, localOnly: true }),
    );
    expect(told.mock.calls).toEqual([
      ["Your photo couldn't be uploaded. It stays on this device.", expect.anything()],
    ]);
  },
);

test("a new weight is sent with the profile's other fields as they are by then", async () => {
  mockRead["/nutrition-profile"] = { data: { heightCm: 180, goal: "maintain", gender: null } };
  void mutateWithOutbox("nutrition.upsertProfile", {
    change: { weightKg: 70 },
    along: ["heightCm", "goal", "gender"],
  });
  await passes(10);
  expect(mockRequests[0]?.body).toEqual({ weightKg: 70, heightCm: 180, goal: "maintenance" });
  await answer({ data: {} });
});

describe("in device-only mode", () => {
  const soup = { type: "MEAL_COMPLETED", payload: { mealName: "soup", date: `${DAY}T12:00:00.000Z` } };
  const meals = async () => (await getDailyLog({ date: DAY })).data.mealLogs;

  test("a meal can be deleted before it has been stored", async () => {
    rememberStorageMode("local");
    phone.client.setQueryData(dayKey, { data: { mealLogs: [] } });
    const logging = mutateWithOutbox("nutrition.log", soup);
    const [shown] = phone.client.getQueryData<{ data: DailyLog }>(dayKey)?.data.mealLogs ?? [];
    await Promise.all([logging, mutateWithOutbox("nutrition.deleteLog", { id: shown?.id ?? "" })]);
    expect(await meals()).toEqual([]);
  });

  test("a meal logged during an import isn't overwritten by it", async () => {
    rememberStorageMode("local");
    let logging: Promise<unknown> | undefined;
    const day = { logDate: DAY, lifestyleMetrics: { moodScore: 4 } };
    await importRecords({ version: 1, collections: { dailyLog: [day] } }, async (name, entries) => {
      if (name === "dailyLog") {
        logging = mutateWithOutbox("nutrition.log", soup);
        await passes(100);
      }
      return entries;
    });
    await logging;
    expect(await meals()).toMatchObject([{ notes: "soup" }]);
  });

  test("a change doesn't overtake one that was queued before the move", async () => {
    phone.setOnline(false);
    await mutateWithOutbox("dailyLogs.upsert", { date: DAY, moodScore: 1 });
    rememberStorageMode("local");
    await showWaitingEntries();
    await mutateWithOutbox("dailyLogs.upsert", { date: DAY, moodScore: 5 });
    phone.setOnline(true);
    await flushOutbox();
    expect((await getDailyLog({ date: DAY })).data.lifestyleMetrics?.moodScore).toBe(5);
  });
});
