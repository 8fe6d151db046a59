import { QueryClient } from "@tanstack/react-query";
import { waitFor } from "@testing-library/react-native";
import { writeLocalDataOwner } from "@/data/device/data-owner";
import { clearOutbox, listOutbox } from "@/data/device/outbox";
import { rememberStorageMode } from "@/data/device/storage-mode";
import type { AdherenceRecord, MealLog } from "@/domain/nutrition/records";
import * as signals from "@/platform/lifecycle/device-signals";
import { setNoticePresenter } from "@/platform/notice";
import { mutateTogether } from "@/sync/mutate-with-outbox";
import { getDailyLog } from "@/sync/on-device/days";
import { connectOutbox, flushOutbox, hideWaitingEntries, showWaitingEntries } from "@/sync/sending/sender";
import { type MealChange, partsOfMealChange } from "./eaten-meals";

// A server in memory that can be offline, or refuse one kind of write.
let mockIsOnline = true;
let mockRefused = "";
/** The status of the response to requests for the ticks. */
let mockTicksStatus = 200;
let mockNextId = 0;
let mockMeals: MealLog[] = [];
let mockRecords: AdherenceRecord[] = [];

async function mockAnswer<Value>(what: string, work: () => Value): Promise<Value> {
  await Promise.resolve();
  if (!mockIsOnline) throw new TypeError("Network request failed");
  if (what === mockRefused) throw Object.assign(new Error(`No ${what}`), { status: 400 });
  return work();
}

jest.mock("@/data/server/endpoints/nutrition", () => ({
  nutrition: {
    log: ({ payload }: { payload: { mealName: string; mealTiming: string; weight: number } }) =>
      mockAnswer(payload.mealName, () => {
        const { mealName: notes, mealTiming, weight: quantity } = payload;
        const meal = { id: `m${++mockNextId}`, notes, mealTiming, foods: [{ quantity, unit: "g" }] };
        mockMeals = [...mockMeals, meal];
        return { data: meal };
      }),
    deleteLog: (id: string) =>
      mockAnswer("deletion", () => {
        mockMeals = mockMeals.filter((meal) => meal.id !== id);
      }),
    adherence: () =>
      mockAnswer("reading", () => {
        if (mockTicksStatus === 200) return { data: { records: mockRecords } };
        throw Object.assign(new Error("No ticks"), { status: mockTicksStatus });
      }),
    setAdherence: ({ records }: { records: AdherenceRecord[] }) =>
      mockAnswer("ticks", () => {
        mockRecords = records;
      }),
  },
}));
jest.mock("@/data/server/endpoints/daily-logs", () => ({
  dailyLogs: { get: () => mockAnswer("reading", () => ({ data: { mealLogs: mockMeals } })) },
}));

const DAY = "2026-05-01";
const payload = (mealName: string, weight = 100) => ({ mealName, mealTiming: "lunch", weight, unit: "g" });
const entryIds: string[] = [];
async function change(fields: Omit<MealChange, "date">): Promise<void> {
  const { parts, newLogs } = partsOfMealChange({ date: DAY, ...fields });
  entryIds.push(...newLogs);
  await mutateTogether(parts);
}

/** The server's meals, each with the planned foods that it ticks off. */
const stored = () =>
  mockMeals.map(({ id, notes, foods }) => {
    const ticks = mockRecords.flatMap((record) => (record.mealLogId === id ? record.planMealFoodId : []));
    return [notes, foods?.[0]?.quantity, ...ticks].join(" ");
  });

let client: QueryClient;
const KEY = ["daily-logs", { date: DAY, userId: "ann" }];
const shown = () =>
  (client.getQueryData<{ data: { mealLogs: MealLog[] } }>(KEY)?.data.mealLogs ?? []).map(
    ({ notes, foods }) => `${notes} ${foods?.[0]?.quantity}`,
  );
async function arrive(options = {}): Promise<void> {
  mockIsOnline = true;
  jest.setSystemTime(Date.now() + 61_000);
  await flushOutbox(options);
}

beforeEach(async () => {
  jest.useFakeTimers({ doNotFake: ["nextTick", "setImmediate", "queueMicrotask"] });
  [mockIsOnline, mockRefused, mockMeals, mockRecords] = [true, "", [], []];
  mockTicksStatus = 200;
  entryIds.length = 0;
  rememberStorageMode("server");
  writeLocalDataOwner("ann");
  await clearOutbox("ann");
  hideWaitingEntries();
  client = new QueryClient();
  client.setQueryData(KEY, { data: { mealLogs: [] } });
  connectOutbox(client);
});
afterEach(() => {
  client.clear();
  jest.clearAllTimers();
  jest.useRealTimers();
});

test("a planned food ticked off offline arrives with its tick after a restart", async () => {
  mockIsOnline = false;
  await change({ add: [{ payload: payload("rice"), ticks: "p-rice" }] });
  hideWaitingEntries();
  client.setQueryData(KEY, { data: { mealLogs: [] } });
  await showWaitingEntries();
  expect(shown()).toEqual(["rice 100"]);
  await arrive();
  expect([stored(), await listOutbox()]).toEqual([["rice 100 p-rice"], []]);
});

test("ticking a planned food and unticking it again leaves nothing, online and offline", async () => {
  for (const isOnline of [true, false]) {
    mockIsOnline = isOnline;
    await change({ add: [{ payload: payload("rice"), ticks: "p-rice" }] });
    await change({ remove: entryIds.slice(-1), reopen: ["p-rice"] });
    expect(shown()).toEqual([]);
    await arrive();
    expect([stored(), mockRecords, await listOutbox()]).toEqual([[], [], []]);
  }
});

test("unticking is rolled back as a whole if the server refuses the change of the tick", async () => {
  await change({ add: [{ payload: payload("rice"), ticks: "p-rice" }] });
  mockRefused = "ticks";
  const untick = change({ remove: [mockMeals[0]?.id ?? ""], reopen: ["p-rice"] });
  await expect(untick).rejects.toThrow("No ticks");
  expect([shown(), stored(), await listOutbox()]).toEqual([["rice 100"], ["rice 100 p-rice"], []]);
});

test.each([500, 403, 404])(
  "a deleted meal is gone from the server at once, even if the request for the ticks fails with %i",
  async (status) => {
    await change({ add: [{ payload: payload("soup") }, { payload: payload("rice"), ticks: "p-rice" }] });
    mockTicksStatus = status;
    await change({ remove: [mockMeals[0]?.id ?? ""] });
    expect([stored(), shown()]).toEqual([["rice 100 p-rice"], ["rice 100"]]);
    // Only after a 500 the change of the ticks stays queued.
    expect(await listOutbox()).toHaveLength(status === 500 ? 1 : 0);
    await change({ remove: [mockMeals[0]?.id ?? ""] });
    mockTicksStatus = 200;
    await arrive();
    expect([stored(), await listOutbox()]).toEqual([[], []]);
  },
);

test("a deleted meal stays deleted if the server refuses to remove its tick", async () => {
  const told = jest.fn();
  setNoticePresenter({ error: told });
  await change({ add: [{ payload: payload("rice"), ticks: "p-rice" }] });
  mockRefused = "ticks";
  await change({ remove: [mockMeals[0]?.id ?? ""] });
  expect([shown(), stored(), await listOutbox()]).toEqual([[], [], []]);
  await waitFor(() => expect(told).toHaveBeenCalledTimes(1));
});

describe("a corrected amount", () => {
  beforeEach(async () => {
    await change({ add: [{ payload: payload("rice"), ticks: "p-rice" }] });
    mockIsOnline = false;
  });
  const old = () => mockMeals[0]?.id ?? "";
  const correct = (log: string, weight: number) =>
    change({ add: [{ payload: payload("rice", weight), inPlaceOf: log }], remove: [log] });

  test("is stored once and still ticked off after two corrections offline", async () => {
    await correct(old(), 150);
    await correct(entryIds.at(-1) ?? "", 200);
    expect(shown()).toEqual(["rice 200"]);
    await arrive();
    expect([stored(), await listOutbox()]).toEqual([["rice 200 p-rice"], []]);
  });

  test("keeps the previous offline correction if the server refuses the last one", async () => {
    await correct(old(), 150);
    const { parts } = partsOfMealChange({
      date: DAY,
      add: [{ payload: { ...payload("rice", 200), mealName: "oil" }, inPlaceOf: entryIds.at(-1) }],
      remove: entryIds.slice(-1),
    });
    await mutateTogether(parts);
    mockRefused = "oil";
    for (let tries = 0; tries < 5; tries++) await arrive({ force: true });
    expect([stored(), shown(), await listOutbox()]).toEqual([["rice 150 p-rice"], ["rice 150"], []]);
  });

  test("is gone after its deletion, with its tick and the old log", async () => {
    await correct(old(), 150);
    await change({ remove: entryIds.slice(-1) });
    expect(shown()).toEqual([]);
    await arrive();
    expect([stored(), mockRecords, await listOutbox()]).toEqual([[], [], []]);
  });

  test.each(["oil", "deletion", "ticks"])("is rolled back as a whole if its %s is refused", async (part) => {
    mockIsOnline = true;
    mockRefused = part;
    const both = change({
      add: [{ payload: payload("rice", 150), inPlaceOf: old() }, { payload: payload("oil") }],
      remove: [old()],
    });
    await expect(both).rejects.toThrow(`No ${part}`);
    mockRefused = "";
    await arrive();
    expect([mockMeals.map(({ foods }) => foods?.[0]?.quantity), shown()]).toEqual([[100], ["rice 100"]]);
  });
});

test("in device-only mode meals are changed on the phone, also offline, and the ticks are sent later", async () => {
  rememberStorageMode("local");
  const online = jest.spyOn(signals, "isDeviceOnline").mockReturnValue(false);
  mockIsOnline = false;
  const meals = async () => (await getDailyLog({ date: DAY })).data.mealLogs ?? [];
  const amounts = async () => (await meals()).map(({ foods }) => foods?.[0]?.quantity);
  await change({ add: [{ payload: payload("rice"), ticks: "p-rice" }, { payload: payload("oil", 5) }] });
  expect(await amounts()).toEqual([100, 5]);
  const [rice, oil] = await meals();
  await change({ add: [{ payload: payload("rice", 150), inPlaceOf: rice?.id }], remove: [rice?.id ?? ""] });
  await change({ remove: [oil?.id ?? ""] });
  expect(await amounts()).toEqual([150]);
  online.mockRestore();
  await arrive();
  expect(mockRecords).toMatchObject([{ planMealFoodId: "p-rice", mealLogId: (await meals())[0]?.id }]);
  expect([mockMeals, await listOutbox()]).toEqual([[], []]);
});
