import type { QueryClient } from "@tanstack/react-query";
import { renderHook } from "@testing-library/react-native";
import { writeLocalDataOwner } from "@/data/device/data-owner";
import { clearOutbox, outboxCount } from "@/data/device/outbox";
import { countsFromLifestyle } from "@/domain/day/day-counts";
import { formDayUpdate, newDrink } from "@/domain/day/drink-changes";
import { type DrinkEntryRow, drinkEntryRows, HYDRATION_DRINKS, hydrationLiters } from "@/domain/day/drinks";
import type { DailyLog, DailyLogUpsert } from "@/domain/day/records";
import { roundTo } from "@/domain/numbers";
import type { DayKey } from "@/platform/today";
import { changesOn } from "@/sync/cache/optimistic-updates";
import { connectOutbox, flushOutbox, hideWaitingEntries, showWaitingEntries } from "@/sync/sending/sender";
import { storedDay, updateDay } from "../../../dev-platform/days";
import { createStore, type Store } from "../../../dev-platform/store";
import { withCache } from "../../../test/with-cache";
import { useDrinks } from "./use-drinks";

// A randomised test: a user logs, undoes, changes and removes drinks on a bad connection, while another phone of theirs
// logs, too. Whatever happens to each request, the day shows what was done, and in the end the server has the same.

let mockStore: Store;
let mockKeys = new Set<string>();
let mockSeed = 1;
let mockIsFine = false;
/** Until then a request that has timed out may still arrive. */
let mockLateUntil = 0;
const mockRandom = (count: number) => {
  mockSeed = (mockSeed * 48271) % 2147483647;
  return mockSeed % count;
};

async function mockRequest<Value>(work: () => Value, isReading = false): Promise<Value> {
  await Promise.resolve();
  const fate = mockIsFine ? 9 : mockRandom(12);
  if (fate === 0) throw new TypeError("Network request failed");
  if (fate === 1) throw Object.assign(new Error("API POST /x failed (502)"), { status: 502 });
  if (fate === 2 && !isReading) throw Object.assign(new Error("Not now"), { status: 400 });
  const isLate = fate === 3 && !isReading;
  if (isLate) {
    const ms = 1000 * mockRandom(55);
    mockLateUntil = Math.max(mockLateUntil, Date.now() + ms);
    setTimeout(work, ms);
  } else {
    const answer = work();
    if (fate !== 4) return answer;
  }
  throw Object.assign(new Error("Request timed out after 20000 ms"), { code: "TIMEOUT" });
}

const DAY = "2026-05-01" as DayKey;
const KEY = ["daily-logs", { date: DAY, userId: "ann" }];
const mockRead = () => ({ data: storedDay(mockStore, "ann", "2026-05-01") ?? null });

/** Like the server, which applies an idempotency key only once. */
function mockWrite(store: Store, { date = "", idempotencyKey: key, ...update }: DailyLogUpsert) {
  if (!key || !mockKeys.has(key)) updateDay(store, "ann", date, update);
  if (key) mockKeys.add(key);
  return mockRead();
}

jest.mock("@/data/server/endpoints/daily-logs", () => ({
  dailyLogs: {
    get: () => mockRequest(mockRead, true),
    upsert: (update: DailyLogUpsert) => mockRequest(mockWrite.bind(null, mockStore, update)),
  },
}));

jest.mock("@/data/server/endpoints/integrations", () => ({
  integrations: { healthDay: () => mockRequest(() => null, true) },
}));

jest.mock("@/i18n/provider", () => ({ useI18n: () => ({ t: (key: string) => key }) }));
let mockRefused = false;
let mockUndo: (() => void) | null = null;
jest.mock("@/ui/notices/toast", () => ({
  toast: {
    success: (_: string, { action }: { action: { onClick: () => void } }) => (mockUndo = action.onClick),
    error: () => (mockRefused = true),
  },
}));

/** What a person would expect the day to hold, by the moment of each drink. */
let wanted = new Map<string, { liters: number; cups: number }>();
const sum = (field: "liters" | "cups") =>
  roundTo(
    [...wanted.values()].reduce((total, drink) => total + drink[field], 0),
    2,
  );
const contentOf = (day: DailyLog | null | undefined) => ({
  liters: roundTo(hydrationLiters(day?.lifestyleMetrics), 2),
  cups: countsFromLifestyle(day?.lifestyleMetrics).coffee,
  drinks: drinkEntryRows(day?.lifestyleMetrics?.notes)
    .map(({ loggedAt }) => loggedAt)
    .sort(),
});
const expected = () => ({ liters: sum("liters"), cups: sum("cups"), drinks: [...wanted.keys()].sort() });

let client: QueryClient;
const shownDay = () => client.getQueryData<{ data: DailyLog | null }>(KEY)?.data;
const read = () => client.fetchQuery({ queryKey: KEY, queryFn: async () => mockRead(), staleTime: 0 });
const aMinutePasses = () => jest.advanceTimersByTimeAsync(61_000);
const pick = <Item,>(items: readonly Item[]): Item => items[mockRandom(items.length)] as Item;

beforeAll(() => jest.useFakeTimers({ doNotFake: ["nextTick", "setImmediate", "queueMicrotask"] }));
afterAll(() => {
  jest.clearAllTimers();
  jest.useRealTimers();
});

async function beginDay() {
  mockStore = createStore();
  mockKeys = new Set();
  wanted = new Map();
  await clearOutbox("ann");
  writeLocalDataOwner("ann");
  const cache = withCache();
  client = cache.client;
  connectOutbox(client);
  await read();
  const { result, unmount } = renderHook(useDrinks, cache);
  // Writes in flight continue after the screen is unmounted.
  unmount();
  return result.current;
}

function endDay() {
  client.clear();
  hideWaitingEntries();
}

test("Undo removes the drink tapped last, even while the notice is still about the one before", async () => {
  mockIsFine = true;
  const { logDrink } = await beginDay();
  await logDrink(DAY, { id: "water", liters: 0.25 });
  const second = logDrink(DAY, { id: "water", liters: 0.5 });
  mockUndo?.();
  await second;
  await jest.advanceTimersByTimeAsync(100);
  expect([contentOf(shownDay()).liters, contentOf(mockRead().data).liters]).toEqual([0.25, 0.25]);
  endDay();
});

test.each([1, 2, 3, 4, 5, 6, 7, 8])("every drink counts once (seed %i)", async (seed) => {
  mockSeed = seed * 7919;
  mockIsFine = false;
  const drinks = await beginDay();

  const rowsNow = () => drinkEntryRows(shownDay()?.lifestyleMetrics?.notes);
  const someDrink = () => ({ ...pick(HYDRATION_DRINKS), liters: pick([0.25, 0.33, 0.5, 0.2]) });

  const log = async () => {
    const { id, liters, caffeineCups } = someDrink();
    const before = new Set(rowsNow().map(({ loggedAt }) => loggedAt));
    mockUndo = null;
    let name = "";
    const logging = drinks.logDrink(DAY, { id, liters }).catch((error: Error) => error);
    const outcome = await logging;
    if (outcome instanceof Error) return;
    name = rowsNow().find(({ loggedAt }) => !before.has(loggedAt))?.loggedAt ?? "";
    wanted.set(name, { liters, cups: caffeineCups });
    const undo = mockUndo as (() => void) | null;
    if (mockRandom(3) > 0 || !undo) return;
    // Other drinks are logged in between.
    if (mockRandom(2)) await log();
    mockRefused = false;
    undo();
    await jest.advanceTimersByTimeAsync(100);
    if (!mockRefused) wanted.delete(name);
  };
  const edit = async (row: DrinkEntryRow | undefined) => {
    if (!row?.loggedAt) return;
    const to = mockRandom(2) ? someDrink() : null;
    const outcome = await drinks.changeDrink(DAY, row, to).catch((error: Error) => error);
    if (outcome instanceof Error) return;
    const isSame = to?.id === row.id && to.liters === row.liters;
    if (!to) wanted.delete(row.loggedAt);
    else if (!isSame) {
      const cups = roundTo(((to.liters * 1000) / to.defaultMl) * to.caffeineCups, 2);
      wanted.set(row.loggedAt, { liters: to.liters, cups });
    }
  };
  const logElsewhere = (step: number) => {
    if (Date.now() <= mockLateUntil) return;
    const { id, liters, caffeineCups } = someDrink();
    const name = `${DAY}T08:00:00.${100 + step}Z`;
    const day = storedDay(mockStore, "ann", DAY)?.lifestyleMetrics;
    updateDay(mockStore, "ann", DAY, formDayUpdate({ drinkLog: newDrink({ id, liters }, name) }, day) ?? {});
    wanted.set(name, { liters, cups: caffeineCups });
  };

  for (let step = 0; step < 45; step++) {
    const dice = mockRandom(20);
    if (dice < 9) await log();
    else if (dice < 12) await edit(pick(rowsNow()));
    else if (dice < 14) logElsewhere(step);
    else if (dice < 17) await aMinutePasses();
    else if (dice < 19) await flushOutbox();
    else {
      // The app is restarted.
      hideWaitingEntries();
      changesOn(client).forget();
      await read();
      await showWaitingEntries();
    }
    await read();
    expect([step, contentOf(shownDay())]).toEqual([step, expected()]);
  }

  mockIsFine = true;
  for (let pass = 0; pass < 4; pass++) {
    await aMinutePasses();
    await flushOutbox({ force: true });
  }
  expect([await outboxCount(), contentOf(mockRead().data)]).toEqual([0, expected()]);
  endDay();
});
