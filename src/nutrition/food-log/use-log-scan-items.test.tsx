import { act, renderHook } from "@testing-library/react-native";
import type { ReactNode } from "react";
import * as foodCache from "@/data/device/food-cache";
import { listOutbox } from "@/data/device/outbox";
import { rememberStorageMode } from "@/data/device/storage-mode";
import { library } from "@/data/server/endpoints/library";
import { queryKeys } from "@/data/server/query-keys";
import type { AdherenceRecord, Food, FoodScanItem, NutritionPlan } from "@/domain/nutrition/records";
import { localizedName, unwrap } from "@/domain/replies";
import type { MealPayload } from "@/hooks/nutrition/eaten-meals";
import { I18nProvider } from "@/i18n/provider";
import { today } from "@/platform/today";
import { getDailyLog } from "@/sync/on-device/days";
import { tellFoodsRefused } from "@/sync/queue/refusal-notices";
import { flushOutbox } from "@/sync/sending/sender";
import { toast } from "@/ui/notices/toast";
import { withQueue } from "../../../test/with-queue";
import { useFoodLogFlow } from "./use-food-log-flow";
import type { ScanToLog } from "./use-log-scan-items";

// The mocked server's delay, and what it rejects.
let mockDelay = 0;
let mockRefused: string[] = [];
let mockReason = "";
let mockLogged: Record<string, unknown>[] = [];
let mockTicks: AdherenceRecord[] = [];

const mockAnswer = <Value,>(what: unknown, work: () => Value): Promise<Value> =>
  new Promise((done, fail) =>
    setTimeout(() => {
      if (mockRefused.includes(String(what)))
        fail(Object.assign(new Error(mockReason || `No ${what}`), { status: 400 }));
      else done(work());
    }, mockDelay),
  );

jest.mock("@/data/server/endpoints/nutrition", () => ({
  nutrition: {
    log: ({ payload }: { payload: Record<string, unknown> }) =>
      mockAnswer(payload.mealName, () => {
        mockLogged = [...mockLogged, payload];
        return { data: { id: `log of ${payload.mealName}` } };
      }),
    adherence: () => mockAnswer("reading", () => ({ data: { records: mockTicks } })),
    setAdherence: ({ records }: { records: AdherenceRecord[] }) =>
      mockAnswer("ticks", () => {
        mockTicks = records;
      }),
  },
}));
jest.mock("@/data/server/endpoints/daily-logs", () => ({
  dailyLogs: { get: () => mockAnswer("reading", () => ({ data: { mealLogs: [] } })) },
}));

const phone = withQueue("mia");
const success = jest.spyOn(toast, "success").mockReturnValue("");
const error = jest.spyOn(toast, "error").mockReturnValue("");
const createFood = jest.spyOn(library, "createFood");
const remember = jest.spyOn(foodCache, "rememberRecentFood");
const known = jest.spyOn(foodCache, "getFoodsByIds");
jest.spyOn(library, "foods").mockResolvedValue({ foods: [] });

const food = (name: string, id?: string): FoodScanItem => ({
  localId: name,
  name,
  category: "meals",
  quantityGrams: 200,
  nutrition: { calories: 260, protein: 6, carbs: 56, fat: 0.6 },
  ...(id && { matchedFood: { id } }),
});
const RICE = food("Rice", "food-rice");
const SOUP = food("Soup", "food-soup");
const STEW = food("Stew");
const PIE = food("Pie");

const PLAN: NutritionPlan = {
  id: "plan",
  status: "active",
  clientId: "mia",
  coachId: "sara",
  meals: [
    { id: "noon", mealTiming: "lunch", foods: [{ id: "p-rice", foodId: "food-rice" }] },
    { id: "first", mealTiming: "snack", foods: [{ id: "p-soup", foodId: "food-soup" }] },
    { id: "second", mealTiming: "snack2", foods: [{ id: "p-more-soup", foodId: "food-soup" }] },
  ],
};

beforeEach(() => {
  jest.useFakeTimers({ doNotFake: ["nextTick", "setImmediate", "queueMicrotask"] });
  jest.clearAllMocks();
  [mockDelay, mockRefused, mockReason, mockLogged, mockTicks] = [0, [], "", [], []];
  createFood.mockImplementation((made: Food) =>
    mockAnswer("library", () => ({ data: { id: `new ${localizedName(made.name)}` } })),
  );
  remember.mockResolvedValue([]);
  known.mockResolvedValue([]);
});
afterEach(() => {
  jest.clearAllTimers();
  jest.useRealTimers();
});

/** The device store doesn't run on the fake timers, so each step also lets the real event loop run. */
async function pass(ms: number): Promise<void> {
  const STEP = 50;
  for (let passed = 0; passed < ms; passed += STEP) {
    await jest.advanceTimersByTimeAsync(STEP);
    for (let turn = 0; turn < 5; turn++) await new Promise(setImmediate);
  }
}

function flow() {
  const { client, wrapper: Cache } = phone;
  const wrapper = ({ children }: { children: ReactNode }) => (
    <Cache>
      <I18nProvider>{children}</I18nProvider>
    </Cache>
  );
  client.setDefaultOptions({ queries: { retry: false, staleTime: Number.POSITIVE_INFINITY } });
  client.setQueryData(queryKeys.me, { data: { id: "mia" } });
  client.setQueryData(queryKeys.myPermissions, { hasCoach: true, permissions: { canLogExtraFood: true } });
  client.setQueryData(queryKeys.plansActive({ clientId: "mia" }), [PLAN]);
  const { result } = renderHook(() => useFoodLogFlow(), { wrapper });
  return {
    loggedIds: () => result.current.loggedIds,
    /** The result of a tap if it comes within that many milliseconds, else null. */
    log: async (scan: ScanToLog, within: number): Promise<boolean | null> => {
      let answer: boolean | null = null;
      await act(async () => {
        void result.current.logScanItems(scan).then((isLogged) => {
          answer = isLogged;
        });
        await pass(within);
      });
      return answer;
    },
  };
}

const wait = (ms: number) => act(() => pass(ms));
const names = () => mockLogged.map(({ mealName }) => mealName);
const lunch = (...items: FoodScanItem[]): ScanToLog => ({ mealTiming: "lunch", items });

test("known foods are queued at the tap, with the tick of the planned one, and soon count as logged", async () => {
  mockDelay = 2000;
  const { log, loggedIds } = flow();
  expect(await log(lunch(SOUP, RICE), 50)).toBeNull();
  const stored = await listOutbox();
  expect(stored.map(({ type }) => type)).toEqual([
    "nutrition.log",
    "nutrition.log",
    "nutrition.setAdherence",
  ]);
  expect(stored[2]?.body).toMatchObject({
    date: today(),
    set: [{ planMealFoodId: "p-rice", status: "accepted", mealLogId: stored[1]?.id }],
  });
  await wait(1000);
  expect(success).toHaveBeenCalledWith("Logged", { description: "2 foods added" });
  expect(loggedIds()).toEqual(["Soup", "Rice"]);
  await wait(15_000);
  expect(mockLogged.map(({ foodId, weight, planMealFoodId }) => [foodId, weight, planMealFoodId])).toEqual([
    ["food-soup", 200, undefined],
    ["food-rice", 200, "p-rice"],
  ]);
  expect(mockTicks).toEqual([{ planMealFoodId: "p-rice", status: "accepted", mealLogId: "log of Rice" }]);
});

test("a pending tick has the server's id of its meal log as soon as the log has arrived", async () => {
  mockDelay = 2000;
  const { log } = flow();
  const key = ["nutrition", "adherence", { date: today(), userId: "mia" }];
  phone.client.setQueryData(key, { data: { records: [] } });
  await log(lunch(RICE), 1100);
  while (mockLogged.length === 0) await wait(50);
  await wait(100);
  expect(mockTicks).toEqual([]);
  expect(phone.client.getQueryData(key)).toMatchObject({
    data: { records: [{ planMealFoodId: "p-rice", mealLogId: "log of Rice" }] },
  });
  await wait(10_000);
});

test("unknown foods are added to the library in parallel, and logged with their new ids", async () => {
  mockDelay = 2000;
  const { log } = flow();
  expect(await log(lunch(STEW, RICE, PIE), 3100)).toBe(true);
  expect(createFood).toHaveBeenCalledWith({
    name: { en: "Stew" },
    category: "meals",
    calories: 130,
    protein: 3,
    carbs: 28,
    fat: 0.3,
    servingSize: 100,
    servingUnit: "g",
  });
  await wait(15_000);
  expect(mockLogged.map(({ mealName, foodId }) => [mealName, foodId])).toEqual([
    ["Rice", "food-rice"],
    ["Stew", "new Stew"],
    ["Pie", "new Pie"],
  ]);
  // A new food is pending and belongs to the client. A food of the library keeps the server's status.
  const remembered = new Map(remember.mock.calls.map(([{ id, ...kept }]) => [id, kept]));
  expect(remembered.get("new Stew")).toMatchObject({ status: "pending", createdById: phone.owner });
  expect(remembered.get("food-rice")).not.toHaveProperty("status");
});

test("a scanned food is remembered with the serving of the library's food", async () => {
  const matchedFood = { id: "food-egg", servingSize: 55, servingUnit: "eggs" };
  const eggs = { ...food("Egg"), matchedFood, quantityGrams: 110, nutrition: { calories: 170.5 } };
  const { log } = flow();
  expect(await log(lunch(eggs, RICE), 500)).toBe(true);
  expect(
    remember.mock.calls.map(([{ id, calories, servingSize, servingUnit }]) => [
      id,
      calories,
      servingSize,
      servingUnit,
    ]),
  ).toEqual([
    ["food-egg", 85.3, 55, "eggs"],
    ["food-rice", 130, 100, "g"],
  ]);
});

test("a new food is queued at the tap, and sent once the library has responded", async () => {
  mockDelay = 2000;
  const { log } = flow();
  const meals = async () =>
    (await listOutbox()).map(({ body }) => (body as { payload?: MealPayload }).payload?.mealName);
  expect(await log(lunch(STEW, PIE), 50)).toBeNull();
  expect(await meals()).toEqual(["Stew", "Pie"]);
  await act(async () => void flushOutbox({ force: true }));
  await wait(1900);
  expect([await meals(), names()]).toEqual([["Stew", "Pie"], []]);
  await wait(15_000);
  expect([await meals(), names()]).toEqual([[], ["Stew", "Pie"]]);
});

test("a food that turns out to be in the library ticks off the planned one", async () => {
  createFood.mockResolvedValue({ data: { id: "food-rice" } });
  const { log } = flow();
  expect(await log(lunch(STEW), 1000)).toBe(true);
  expect(mockLogged).toMatchObject([{ foodId: "food-rice", planMealFoodId: "p-rice" }]);
  expect(mockTicks).toEqual([{ planMealFoodId: "p-rice", status: "accepted", mealLogId: "log of Stew" }]);
});

test("in device-only mode a new food is stored once, with its id from the library", async () => {
  rememberStorageMode("local");
  mockDelay = 2000;
  const { log } = flow();
  expect(await log(lunch(STEW, SOUP, PIE), 3100)).toBe(true);
  const meals = unwrap(await getDailyLog({ date: today() }))?.mealLogs ?? [];
  expect(meals.map(({ foods }) => foods?.[0]?.foodId).sort()).toEqual(["food-soup", "new Pie", "new Stew"]);
  expect([await listOutbox(), names()]).toEqual([[], []]);
});

test("new foods are logged by name if the library doesn't respond", async () => {
  createFood.mockImplementation(
    () => new Promise((_, fail) => setTimeout(() => fail(new TypeError("Network request failed")), 20_000)),
  );
  const { log } = flow();
  expect(await log(lunch(STEW, PIE), 5200)).toBe(true);
  expect(mockLogged).toMatchObject([
    { mealName: "Stew", calories: 260, weight: 200, unit: "g" },
    { mealName: "Pie" },
  ]);
  expect(mockLogged[0]).not.toHaveProperty("foodId");
  await wait(20_000);
});

describe("a retry only logs the foods that were refused", () => {
  test.each([
    ["by the day", "Rice", "Rice", ["Stew", "Soup"]],
    ["by the day, though new to the library", "Stew", "Stew", ["Rice", "Soup"]],
    ["by the library", "library", "Stew", ["Rice", "Soup"]],
  ])("%s, without duplicates", async (_, refused, missing, others) => {
    mockRefused = [refused];
    const { log, loggedIds } = flow();
    const items = [STEW, RICE, SOUP];
    expect(await log(lunch(...items), 500)).toBe(false);
    expect(error.mock.calls).toEqual([
      ["Couldn't log this food.", expect.objectContaining({ description: `${missing}\nNo ${refused}` })],
    ]);
    expect([loggedIds().sort(), names().sort()]).toEqual([[...others].sort(), [...others].sort()]);
    expect(await listOutbox()).toEqual([]);
    mockRefused = [];
    const corrected = items.map((item) => ({ ...item, quantityGrams: 90 }));
    expect(await log({ mealTiming: "dinner", items: corrected }, 500)).toBe(true);
    expect(names().sort()).toEqual(["Rice", "Soup", "Stew"]);
    expect(mockLogged.at(-1)).toMatchObject({ weight: 90, mealTiming: "dinner" });
    expect(success).toHaveBeenCalledWith("Logged", { description: "1 food added" });
    expect(createFood).toHaveBeenCalledTimes(refused === "library" ? 2 : 1);
  });

  test("also if one is refused after it had counted as saved, while another is still pending", async () => {
    mockDelay = 1000;
    mockRefused = ["Rice"];
    createFood.mockReturnValue(new Promise((done) => setTimeout(() => done({ id: "stew" }), 4000)));
    const { log, loggedIds } = flow();
    expect(await log(lunch(RICE, STEW), 5500)).toBe(false);
    expect(loggedIds()).toEqual(["Stew"]);
    // The queue has reported it.
    expect(error.mock.calls).toEqual([
      ["Couldn't log this food.", expect.objectContaining({ description: "Rice\nNo Rice" })],
    ]);
    expect(success).not.toHaveBeenCalled();
    await wait(10_000);
  });
});

test.each([
  ["at once", 0],
  ["after they had counted as saved", 2000],
])("foods refused for the same reason share one notice with their names: %s", async (_, delay) => {
  mockDelay = delay;
  mockRefused = ["Rice", "Soup"];
  mockReason = "The day is closed";
  const { log } = flow();
  await log(lunch(SOUP, RICE, food("Tea", "food-tea")), 500);
  await wait(15_000);
  expect(names()).toEqual(["Tea"]);
  const notices = new Map(error.mock.calls.map(([text, options]) => [options?.id, [text, options]]));
  expect([...notices.values()]).toEqual([
    [
      "Couldn't log the scanned foods.",
      expect.objectContaining({ description: "Soup · Rice\nThe day is closed" }),
    ],
  ]);
});

test("a refusal for another reason in between removes no name from that notice", async () => {
  const reasons = ["The day is over", "Not your food", "The day is over"];
  for (const [index, reason] of reasons.entries()) tellFoodsRefused([`Food ${index}`], new Error(reason));
  expect(error.mock.lastCall).toEqual([
    "Couldn't log these foods.",
    expect.objectContaining({ description: "Food 0 · Food 2\nThe day is over" }),
  ]);
});

test("offline a meal is queued, and a double tap logs it once", async () => {
  phone.setOnline(false);
  const { log } = flow();
  const taps = [log(lunch(STEW, RICE), 500), log(lunch(STEW, RICE), 500)];
  expect(await Promise.all(taps)).toEqual([true, true]);
  expect((await listOutbox()).filter(({ type }) => type === "nutrition.log")).toHaveLength(2);
  // Offline there would be no response to wait for.
  expect(createFood).not.toHaveBeenCalled();
  const notice = { description: "2 foods added" };
  expect(success).toHaveBeenCalledWith("Saved offline — will sync when you reconnect", notice);
});

test("the chosen one of two snacks is ticked off; a refused tick keeps the log, and the cached food stays as it is", async () => {
  const better = { id: "food-soup", brandName: "Palm Garden", servingSize: 180 } as foodCache.CachedFood;
  known.mockResolvedValue([better]);
  mockRefused = ["ticks"];
  const { log } = flow();
  expect(await log({ mealTiming: "snack2", items: [SOUP], insightMessage: "Well done" }, 500)).toBe(true);
  expect(mockLogged).toMatchObject([{ planMealFoodId: "p-more-soup", mealTiming: "snack2" }]);
  expect(await listOutbox()).toEqual([]);
  expect(remember).toHaveBeenCalledWith(better);
  const notice = { description: "1 food added\nWell done", duration: 6000 };
  expect(success).toHaveBeenCalledWith("Logged", notice);
});
