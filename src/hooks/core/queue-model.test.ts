import { QueryClient } from "@tanstack/react-query";
import { getLocalDataOwner, writeLocalDataOwner } from "@/data/device/data-owner";
import { clearOutbox, listOutbox, outboxCount } from "@/data/device/outbox";
import type { MealLog } from "@/domain/records";
import { changesOn } from "./changes";
import { mutateWithOutbox } from "./mutate-with-outbox";
import { connectOutbox, flushOutbox, hideWaitingEntries, showWaitingEntries } from "./sender";

// Two people share a phone on a bad line. Whatever becomes of each single request, what they see is always what they
// entered, and in the end the server holds it once.

let mockSeed = 1;
const mockRandom = (count: number) => {
  mockSeed = (mockSeed * 48271) % 2147483647;
  return mockSeed % count;
};
let mockIsFine = false;
let mockNextId = 0;
const mockMeals: { owner: string; meal: MealLog }[] = [];

function quietly(work: () => unknown): void {
  try {
    work();
  } catch {}
}

/** One request. It may get lost on its way there or back, or arrive only when nobody waits for it any more. */
async function mockRequest<Value>(owner: string, work: () => Value): Promise<Value> {
  await Promise.resolve();
  const fail = (message: string, fields: object) => Object.assign(new Error(message), fields);
  if (owner !== getLocalDataOwner()) throw fail("This request belongs to another account", { status: 401 });
  const fate = mockIsFine ? 9 : mockRandom(10);
  if (fate === 0) throw new TypeError("Network request failed");
  if (fate === 1) throw fail("API POST /x failed (502)", { status: 502 });
  if (fate === 2) throw fail("API POST /x failed (429)", { status: 429 });
  // It gets there within the minute for which an entry rests.
  if (fate === 3) setTimeout(() => quietly(work), 1000 * mockRandom(55));
  else {
    const answer = work();
    if (fate !== 4) return answer;
  }
  throw fail("Request timed out after 20000 ms", { code: "TIMEOUT" });
}

jest.mock("@/data/server/endpoints/nutrition", () => ({
  nutrition: {
    log: ({ payload }: { payload: Record<string, never> }, { owner }: { owner: string }) =>
      mockRequest(owner, () => {
        const { mealName, mealTiming, foodId, weight, unit, calories } = payload;
        if (mealName === "poison") throw Object.assign(new Error("Not this"), { status: 400 });
        const foods = [{ foodId, quantity: weight, unit, calories }];
        const meal: MealLog = { id: `m${++mockNextId}`, notes: mealName, mealTiming, foods };
        mockMeals.unshift({ owner, meal });
        return { data: meal };
      }),
    deleteLog: (id: string, { owner }: { owner: string }) =>
      mockRequest(owner, () => {
        const at = mockMeals.findIndex(({ meal }) => meal.id === id);
        if (at < 0) throw Object.assign(new Error("Meal not found"), { status: 404 });
        mockMeals.splice(at, 1);
        return null;
      }),
  },
}));
const mockDay = (owner: string) => ({
  data: { mealLogs: mockMeals.filter((one) => one.owner === owner).map(({ meal }) => meal) },
});
jest.mock("@/data/server/endpoints/daily-logs", () => ({
  dailyLogs: {
    get: (_: unknown, { owner }: { owner: string }) => mockRequest(owner, () => mockDay(owner)),
  },
}));

const DAY = "2026-05-01";
const keyOf = (owner: string) => ["daily-logs", { date: DAY, userId: owner }];
const request = (mealName: string) => ({
  type: "MEAL_COMPLETED",
  payload: {
    ...{ mealName, mealTiming: "lunch", foodId: mealName, weight: 100, unit: "g", calories: 50 },
    date: `${DAY}T12:00:00.000Z`,
  },
});

let client: QueryClient;
const wanted: Record<string, string[]> = { ann: [], ben: [] };

const shownTo = (owner: string) =>
  client.getQueryData<{ data: { mealLogs: MealLog[] } }>(keyOf(owner))?.data.mealLogs ?? [];
const read = (owner: string) =>
  client.fetchQuery({ queryKey: keyOf(owner), queryFn: async () => mockDay(owner), staleTime: 0 });
const names = (meals: MealLog[]) => meals.map(({ notes }) => String(notes)).sort();

async function open(owner: string) {
  writeLocalDataOwner(owner);
  client = new QueryClient();
  connectOutbox(client);
  await read(owner);
  await showWaitingEntries();
}

async function close() {
  hideWaitingEntries();
  changesOn(client).forget();
  client.clear();
}

const aMinutePasses = () => jest.advanceTimersByTimeAsync(61_000);

async function log(owner: string, food: string) {
  const outcome = await mutateWithOutbox("nutrition.log", request(food)).catch((error: Error) => error);
  if (food === "poison") return;
  expect(outcome).not.toBeInstanceOf(Error);
  wanted[owner]?.push(food);
}

async function deleteOne(owner: string) {
  const meals = shownTo(owner).filter(({ notes }) => notes !== "poison");
  const meal = meals[mockRandom(meals.length || 1)];
  if (!meal?.id) return;
  await mutateWithOutbox("nutrition.deleteLog", { id: meal.id });
  const list = wanted[owner] ?? [];
  list.splice(list.indexOf(String(meal.notes)), 1);
}

beforeAll(() => jest.useFakeTimers({ doNotFake: ["nextTick", "setImmediate", "queueMicrotask"] }));
afterAll(() => {
  jest.clearAllTimers();
  jest.useRealTimers();
});

test.each([1, 2, 3, 4, 5, 6])("nothing is lost and nothing doubled (line %i)", async (seed) => {
  mockSeed = seed * 7919;
  mockIsFine = false;
  mockMeals.length = 0;
  wanted.ann = [];
  wanted.ben = [];
  for (const who of ["ann", "ben"]) await clearOutbox(who);
  let owner = "ann";
  await open(owner);
  for (let step = 0; step < 80; step++) {
    const dice = mockRandom(20);
    if (dice < 10) await log(owner, ["coffee", "soup", "rice", "poison"][mockRandom(4)] ?? "");
    else if (dice < 14) await deleteOne(owner);
    else if (dice < 17) await aMinutePasses();
    else if (dice < 19) await flushOutbox({ force: dice === 18 });
    else {
      await close();
      owner = mockRandom(2) ? owner : owner === "ann" ? "ben" : "ann";
      await open(owner);
    }
    await read(owner);
    expect([step, names(shownTo(owner)).filter((name) => name !== "poison")]).toEqual([
      step,
      [...(wanted[owner] ?? [])].sort(),
    ]);
  }

  mockIsFine = true;
  await close();
  for (owner of ["ann", "ben"]) {
    await open(owner);
    for (let pass = 0; pass < 5; pass++) {
      await aMinutePasses();
      await flushOutbox({ force: true });
    }
    expect([await listOutbox(), await outboxCount()]).toEqual([[], 0]);
    expect(names(mockDay(owner).data.mealLogs)).toEqual([...(wanted[owner] ?? [])].sort());
    await read(owner);
    expect(names(shownTo(owner))).toEqual([...(wanted[owner] ?? [])].sort());
    await close();
  }
});
