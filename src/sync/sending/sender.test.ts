import { QueryClient } from "@tanstack/react-query";
import { writeLocalDataOwner } from "@/data/device/data-owner";
import { clearOutbox, listOutbox, outboxCount } from "@/data/device/outbox";
import { rememberStorageMode } from "@/data/device/storage-mode";
import type { MealLog } from "@/domain/nutrition/records";
import { OtherTabError } from "@/platform/storage/other-tab-error";
import * as recordIds from "../changes/record-ids";
import { mutateWithOutbox } from "../mutate-with-outbox";
import { getDailyLog } from "../on-device/days";
import { listMeasurements } from "../on-device/measurements";
import { isSavedOffline } from "../queued-write-result";
import { connectOutbox, flushOutbox, hideWaitingEntries, showWaitingEntries } from "./sender";

// A server in memory whose responses can get lost, before or after it has processed the request.
type Mood = "fine" | "unreachable" | "answer lost" | "refuses" | "broken" | "signed out" | "buggy";
let mockMood: Mood = "fine";
let mockNextId = 0;
const mockMeals: { owner: string; meal: MealLog }[] = [];
const mockAdherence: { records: unknown[] } = { records: [] };

async function mockAnswer<Value>(
  owner: string | undefined,
  work: () => Value,
  reads = false,
): Promise<Value> {
  const mood = reads && ["refuses", "answer lost", "buggy"].includes(mockMood) ? "fine" : mockMood;
  await Promise.resolve();
  if (mood === "unreachable") throw new TypeError("Network request failed");
  if (mood === "signed out") throw Object.assign(new Error("API POST /x failed (401)"), { status: 401 });
  // With words that a lost connection has as well.
  if (mood === "refuses") throw Object.assign(new Error("Upload failed: too much soup"), { status: 400 });
  if (mood === "broken") throw Object.assign(new Error("API POST /x failed (500)"), { status: 500 });
  if (mood === "buggy") throw new TypeError("undefined is not a function");
  if (!owner) throw new Error("A request without an owner");
  const value = work();
  if (mood === "answer lost")
    throw Object.assign(new Error("Request timed out after 20000 ms"), { code: "TIMEOUT" });
  return value;
}

jest.mock("@/data/server/endpoints/nutrition", () => ({
  nutrition: {
    log: (request: { payload: Record<string, unknown> }, { owner }: { owner: string }) =>
      mockAnswer(owner, () => {
        const { mealName, mealTiming, foodId, weight, unit, calories } = request.payload;
        const foods = [{ foodId, quantity: weight, unit, calories }];
        const meal = { id: `m${++mockNextId}`, notes: mealName, mealTiming, foods } as MealLog;
        mockMeals.push({ owner, meal });
        return { data: meal };
      }),
    deleteLog: (id: string, { owner }: { owner: string }) =>
      mockAnswer(owner, () => {
        const at = mockMeals.findIndex(({ meal }) => meal.id === id);
        if (at < 0) throw Object.assign(new Error("not found"), { status: 404 });
        mockMeals.splice(at, 1);
        return null;
      }),
    adherence: (_: unknown, { owner }: { owner: string }) =>
      mockAnswer(owner, () => ({ data: { ...mockAdherence } })),
    setAdherence: (day: { records: unknown[] }, { owner }: { owner: string }) =>
      mockAnswer(owner, () => {
        mockAdherence.records = day.records;
      }),
  },
}));
const mockDrinks: { loggedAt?: string; liters?: number }[] = [];
jest.mock("@/data/server/endpoints/daily-logs", () => ({
  dailyLogs: {
    upsert: ({ drinkLog }: { drinkLog: object }, { owner }: { owner: string }) =>
      mockAnswer(owner, () => void mockDrinks.push(drinkLog)),
    get: (_: unknown, { owner }: { owner: string }) =>
      mockAnswer(
        owner,
        () => ({
          data: {
            mealLogs: mockMeals.filter((one) => one.owner === owner).map(({ meal }) => meal),
            lifestyleMetrics: { notes: JSON.stringify({ drinks: mockDrinks }) },
          },
        }),
        true,
      ),
  },
}));

jest.mock("@/data/server/endpoints/integrations", () => ({
  integrations: {
    healthDay: (_: string, { owner }: { owner: string }) => mockAnswer(owner, () => null, true),
  },
}));

const DAY = "2026-05-01";
const KEY = ["daily-logs", { date: DAY, userId: "ann" }];
const meal = (name: string) => ({
  type: "MEAL_COMPLETED",
  payload: {
    mealName: name,
    mealTiming: "lunch",
    foodId: name,
    weight: 100,
    unit: "g",
    calories: 50,
    date: `${DAY}T12:00:00.000Z`,
  },
});
const eaten = () => mockMeals.map(({ meal: { notes } }) => notes).sort();

let client: QueryClient;
const shown = () =>
  (client.getQueryData<{ data: { mealLogs: MealLog[] } }>(KEY)?.data.mealLogs ?? []).map(
    ({ notes }) => notes,
  );
const aMinuteLater = () => jest.setSystemTime(Date.now() + 61_000);

beforeEach(async () => {
  jest.useFakeTimers({ doNotFake: ["nextTick", "setImmediate", "queueMicrotask"] });
  mockMood = "fine";
  mockMeals.length = 0;
  mockAdherence.records = [];
  mockDrinks.length = 0;
  rememberStorageMode("server");
  for (const owner of ["ann", "ben"]) await clearOutbox(owner);
  hideWaitingEntries();
  writeLocalDataOwner("ann");
  client = new QueryClient();
  client.setQueryData(KEY, { data: { mealLogs: [] } });
  connectOutbox(client);
});
afterEach(() => {
  client.clear();
  jest.clearAllTimers();
  jest.useRealTimers();
});

test("online a write resolves with the server's response, whose record replaces the optimistic one", async () => {
  const logging = mutateWithOutbox("nutrition.log", meal("soup"));
  await expect(logging).resolves.toMatchObject({ data: { notes: "soup" } });
  expect(client.getQueryData(KEY)).toMatchObject({ data: { mealLogs: [{ id: `m${mockNextId}` }] } });
  expect(await listOutbox()).toEqual([]);
});

test("a refusal is thrown, and the write is rolled back", async () => {
  mockMood = "refuses";
  await expect(mutateWithOutbox("nutrition.log", meal("soup"))).rejects.toThrow("too much soup");
  expect([shown(), await listOutbox()]).toEqual([[], []]);
});

test.each<Mood>(["unreachable", "answer lost", "broken", "signed out"])(
  "when the server is %s, a meal is saved offline, survives a restart, and arrives once",
  async (mood) => {
    mockMood = mood;
    const answer = await mutateWithOutbox("nutrition.log", meal("soup"));
    expect([isSavedOffline(answer), shown(), await outboxCount()]).toEqual([true, ["soup"], 1]);
    // The app is restarted in between.
    hideWaitingEntries();
    client.setQueryData(KEY, { data: { mealLogs: [] } });
    await showWaitingEntries();
    expect(shown()).toEqual(["soup"]);
    mockMood = "fine";
    aMinuteLater();
    expect(await flushOutbox()).toMatchObject({ sent: 1, dropped: 0 });
    expect([eaten(), await outboxCount()]).toEqual([["soup"], 0]);
  },
);

test("a cooldown ends when the clock is set back, instead of lasting for hours", async () => {
  mockMood = "answer lost";
  await mutateWithOutbox("nutrition.log", meal("soup"));
  mockMood = "fine";
  expect(await flushOutbox()).toMatchObject({ sent: 0 });
  jest.setSystemTime(Date.now() - 86_400_000);
  expect(await flushOutbox()).toMatchObject({ sent: 1 });
  expect(eaten()).toEqual(["soup"]);
});

test("a meal deleted before it was sent is never sent; one that had arrived unanswered is deleted", async () => {
  for (const mood of ["unreachable", "answer lost"] as const) {
    mockMood = mood;
    let id = "";
    await mutateWithOutbox("nutrition.log", meal("soup"), { onStored: (entryId) => (id = entryId) });
    mockMood = "unreachable";
    aMinuteLater();
    await mutateWithOutbox("nutrition.deleteLog", { id });
    expect(shown()).toEqual([]);
    mockMood = "fine";
    aMinuteLater();
    await flushOutbox();
    expect([eaten(), await listOutbox()]).toEqual([[], []]);
  }
});

test("queued ticks are merged into the list that the server has by then", async () => {
  mockMood = "unreachable";
  const tick = (planMealFoodId: string) => ({ planMealFoodId, status: "accepted" as const, mealLogId: null });
  await mutateWithOutbox("nutrition.setAdherence", { date: DAY, planId: "p", set: [tick("rice")] });
  mockAdherence.records = [tick("soup")];
  mockMood = "fine";
  aMinuteLater();
  await flushOutbox();
  expect(mockAdherence.records).toEqual([tick("soup"), tick("rice")]);
});

test('after three refusals only "Sync now" retries an entry; refused once more it is rolled back', async () => {
  mockMood = "unreachable";
  await mutateWithOutbox("nutrition.log", meal("soup"));
  mockMood = "refuses";
  for (let pass = 0; pass < 5; pass++) {
    aMinuteLater();
    await flushOutbox();
  }
  expect(await outboxCount()).toBe(1);
  expect(await flushOutbox({ force: true })).toMatchObject({ dropped: 1 });
  expect([await outboxCount(), shown()]).toEqual([0, []]);
});

test("a bug of the app rolls nothing back, and holds up newer changes for three tries at most", async () => {
  const drink = (id: string, liters: number) =>
    mutateWithOutbox("dailyLogs.upsert", {
      date: DAY,
      drinkLog: { id, liters, loggedAt: new Date().toISOString() },
    });
  mockMood = "buggy";
  expect(isSavedOffline(await drink("tea", 0.2))).toBe(true);
  for (let pass = 0; pass < 3; pass++) {
    aMinuteLater();
    await flushOutbox({ force: true });
  }
  mockMood = "fine";
  aMinuteLater();
  await drink("milk", 0.3);
  expect(mockDrinks.map(({ liters }) => liters)).toEqual([0.3]);
  await flushOutbox({ force: true });
  expect(mockDrinks.map(({ liters }) => liters)).toEqual([0.3, 0.2]);
});

test("queued entries, and one in flight, also show on the new cache of a recreated activity", async () => {
  mockMood = "unreachable";
  await mutateWithOutbox("nutrition.log", meal("soup"));
  const inFlight = mutateWithOutbox("nutrition.log", meal("bread"));
  expect(shown()).toEqual(["bread", "soup"]);
  client = new QueryClient();
  client.setQueryData(KEY, { data: { mealLogs: [] } });
  connectOutbox(client);
  await showWaitingEntries();
  await inFlight;
  expect(shown()).toEqual(["bread", "soup"]);
});

test("queued entries are neither counted nor sent for another account", async () => {
  mockMood = "unreachable";
  await mutateWithOutbox("nutrition.log", meal("soup"));
  mockMood = "fine";
  hideWaitingEntries();
  writeLocalDataOwner("ben");
  aMinuteLater();
  expect([await outboxCount(), await flushOutbox()]).toMatchObject([0, { sent: 0 }]);
  writeLocalDataOwner("ann");
  await flushOutbox();
  expect(mockMeals.map(({ owner }) => owner)).toEqual(["ann"]);
});

test("a drink whose response got lost is added once, and undoing it doesn't count as a retry", async () => {
  const drink = { id: "tea", liters: 0.25, loggedAt: `${DAY}T09:00:00.000Z` };
  mockMood = "answer lost";
  await mutateWithOutbox("dailyLogs.upsert", { date: DAY, drinkLog: drink });
  await mutateWithOutbox("dailyLogs.upsert", { date: DAY, drinkLog: { ...drink, liters: -0.25 } });
  expect(mockDrinks).toHaveLength(1);
  mockMood = "fine";
  aMinuteLater();
  await flushOutbox();
  expect(mockDrinks.map(({ liters }) => liters)).toEqual([0.25, -0.25]);
});

test("entries queued before a move to this device are performed here, at once and in order", async () => {
  const rice = (await mutateWithOutbox("nutrition.log", meal("rice"))) as { data: MealLog };
  mockMood = "answer lost";
  await mutateWithOutbox("nutrition.deleteLog", { id: String(rice.data.id) });
  mockMood = "unreachable";
  let id = "";
  const onStored = (entryId: string) => {
    id = entryId;
  };
  await mutateWithOutbox("body.addMeasurement", { date: DAY, weight: 70 }, { onStored });
  await mutateWithOutbox("body.updateMeasurement", { id, weight: 71 });
  await mutateWithOutbox("nutrition.log", meal("soup"), { onStored });
  await mutateWithOutbox("nutrition.deleteLog", { id });
  rememberStorageMode("local");
  expect(await flushOutbox()).toMatchObject({ sent: 0, failed: false });
  expect(await listOutbox()).toEqual([]);
  expect((await listMeasurements()).data.map(({ weight }) => weight)).toEqual([71]);
  expect((await getDailyLog({ date: DAY })).data.mealLogs).toEqual([]);
});

test("a queue that can't be read is a failure, but not in a second browser tab", async () => {
  const read = jest.spyOn(recordIds, "recallArrivals");
  read.mockRejectedValueOnce(new Error("damaged"));
  expect(await flushOutbox()).toMatchObject({ failed: true });
  read.mockRejectedValueOnce(new OtherTabError());
  expect(await flushOutbox()).toMatchObject({ failed: false });
});

test("in device-only mode a write shows before it is stored, and fails with the device's own message", async () => {
  rememberStorageMode("local");
  const logging = mutateWithOutbox("nutrition.log", meal("soup"));
  expect(shown()).toEqual(["soup"]);
  await expect(logging).resolves.toMatchObject({ local: true });
  await expect(mutateWithOutbox("workoutLogs.update", { id: "gone", body: {} })).rejects.toThrow(
    "Workout log not found on this device",
  );
  expect(await listOutbox()).toEqual([]);
});
