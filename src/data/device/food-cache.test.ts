import { writeLocalDataOwner } from "./data-owner";
import {
  clearFoodCache,
  clearUserFoodCacheMeta,
  fillRecentFoods,
  filterFoodsByQuery,
  getCachedFoods,
  getFavoriteFoods,
  getFavoriteIds,
  getFoodPickCounts,
  getFoodsByIds,
  getRecentFoods,
  getStarterPackFoods,
  lacksRecentFoods,
  normalizeFoodForCache,
  refreshStarterPack,
  rememberRecentFood,
  renewFoodsAsync,
  searchCachedFoods,
  toggleFavoriteFood,
  upsertFoods,
} from "./food-cache";

const food = (id: string, name: string | Record<string, string> = `Food ${id}`, more = {}) => ({
  id,
  name,
  ...more,
});
const ids = (foods: { id?: string }[]) => foods.map(({ id }) => id);
const range = (from: number, to: number) =>
  Array.from({ length: to - from + 1 }, (_, at) => food(String(from + at)));

beforeEach(async () => {
  for (const owner of ["ben", "ann"]) {
    writeLocalDataOwner(owner);
    await clearUserFoodCacheMeta();
    await clearFoodCache();
  }
});
afterEach(() => jest.useRealTimers());

test("a cached food has numbers, and the fields that tell a count from a weight", () => {
  expect(normalizeFoodForCache({ name: "No id" })).toBeNull();
  expect(
    normalizeFoodForCache({
      id: "1",
      calories: "52.5",
      protein: "much",
      fiber: "2",
      sourceType: "user_submitted",
    }),
  ).toMatchObject({
    calories: 52.5,
    protein: 0,
    fiber: 2,
    sugar: null,
    servingSize: 100,
    servingUnit: "g",
    isVerified: false,
    sourceType: "user_submitted",
  });
});

const shelf = [
  food("zucchini", "Zucchini"),
  food("grilled", "Grilled chicken"),
  food("breast", "Chicken breast"),
  food("apple", { en: "Apple", de: "Apfel" }, { brandName: "Orchard" }),
  food("thigh", "Chicken thigh"),
];

test.each([
  [" Chi ", ["breast", "thigh", "grilled", "zucchini"]],
  ["apf", ["apple"]],
  ["orchard", ["apple"]],
  ["c", []],
  ["chiken", ["grilled", "breast", "thigh"]],
  ["zuchinni", ["zucchini"]],
  ["salmon", []],
])("searching for %j finds %j", async (query, found) => {
  expect(ids(await filterFoodsByQuery(shelf, query))).toEqual(found);
});

test("an offline search with a typing mistake over 1,000 foods takes less than 50 ms", async () => {
  await upsertFoods(range(1, 499).map(({ id }) => food(id, `Whole grain bread with seeds ${id}`)));
  await upsertFoods([food("yoghurt", { en: "Greek yoghurt", de: "Griechischer Joghurt" })]);
  await refreshStarterPack(async () => ({ data: { foods: [...range(1, 500), food("rice", "Brown rice")] } }));
  expect(ids(await searchCachedFoods("brown ric"))).toEqual(["rice"]);
  // CPU time, so that other processes on the machine don't matter. The fastest of three searches, because the compiler or
  // the garbage collector may run during one.
  const times: number[] = [];
  for (const query of ["greek yogurth", "greek yoghrut", "greke yoghurt"]) {
    const start = process.cpuUsage();
    expect(ids(await searchCachedFoods(query))).toEqual(["yoghurt"]);
    times.push(process.cpuUsage(start).user / 1000);
  }
  expect(Math.min(...times)).toBeLessThan(50);
});

test("concurrent picks and favourites all count, and belong to their account", async () => {
  await Promise.all([
    rememberRecentFood(food("a")),
    rememberRecentFood(food("b")),
    toggleFavoriteFood(food("a")),
  ]);
  expect(await rememberRecentFood(food("a"))).toEqual(["a", "b"]);
  expect(await getFoodPickCounts()).toEqual({ a: 2, b: 1 });

  writeLocalDataOwner("ben");
  expect([await getFavoriteIds(), await getRecentFoods(), await getFoodPickCounts()]).toEqual([[], [], {}]);
  expect(await toggleFavoriteFood(food("c"))).toEqual({ favoriteIds: ["c"], isFavorite: true });
  expect(await toggleFavoriteFood(food("c"))).toEqual({ favoriteIds: [], isFavorite: false });
  await clearFoodCache();

  writeLocalDataOwner("ann");
  expect(ids(await getFavoriteFoods())).toEqual(["a"]);
  expect(ids(await getRecentFoods())).toEqual(["a", "b"]);
  await clearFoodCache();
  expect([ids(await getFavoriteFoods()), await getRecentFoods(), await getFoodPickCounts()]).toEqual([
    ["a"],
    [],
    {},
  ]);
  await toggleFavoriteFood(food("a"));
  await clearFoodCache();
  expect(ids(await getCachedFoods())).toEqual([]);
});

test("foods logged on other phones are appended once, and don't replace fuller cached ones", async () => {
  await upsertFoods([food("a", "Apple", { brandName: "Orchard" })]);
  await rememberRecentFood(food("c"));
  expect(await fillRecentFoods([])).toBe(false);
  expect(await lacksRecentFoods()).toBe(true);
  expect(await fillRecentFoods([food("b"), food("c"), food("a")])).toBe(true);
  expect(await lacksRecentFoods()).toBe(false);
  expect(await fillRecentFoods([food("d")])).toBe(false);
  expect(await getRecentFoods()).toMatchObject([{ id: "c" }, { id: "b" }, { id: "a", brandName: "Orchard" }]);
  await clearFoodCache();
  expect(await lacksRecentFoods()).toBe(true);
});

test("the oldest foods are evicted, but none in anyone's lists", async () => {
  jest.useFakeTimers({ now: Date.now() });
  for (const { id } of range(1, 45)) {
    await rememberRecentFood(food(id));
    jest.advanceTimersByTime(1);
  }
  writeLocalDataOwner("ben");
  await upsertFoods(range(100, 565));
  const kept = ids(await getCachedFoods({ limit: 1000 }));
  expect(kept).toHaveLength(500);
  // Forty recent foods stay; the five before them go first, then the oldest of the others.
  expect(kept).toEqual(expect.arrayContaining(["6", "45", "565"]));
  expect(kept).not.toEqual(expect.arrayContaining(["5"]));
  expect(kept).not.toEqual(expect.arrayContaining(["100"]));
});

test("the starter pack is fetched once a day, and an empty response changes nothing", async () => {
  jest.useFakeTimers({ now: Date.now() });
  const fetchPack = jest.fn(async () => ({ foods: [food("egg")], version: 3 }));
  expect(await Promise.all([refreshStarterPack(fetchPack), refreshStarterPack(fetchPack)])).toEqual([1, 1]);
  jest.advanceTimersByTime(24 * 60 * 60 * 1000);
  await refreshStarterPack(fetchPack);
  expect(fetchPack).toHaveBeenCalledTimes(1);
  jest.advanceTimersByTime(1);
  expect(await refreshStarterPack(async () => ({ foods: [] }))).toBe(0);
  expect(ids(await getStarterPackFoods())).toEqual(["egg"]);
});

test("recent foods are updated from the library, and keep their age in the cache", async () => {
  jest.useFakeTimers({ now: Date.now() });
  await rememberRecentFood(food("honey", "Honey", { calories: 61, status: "approved", createdById: "ben" }));
  const { cachedAt } = (await getRecentFoods())[0] ?? {};
  jest.advanceTimersByTime(1);
  await refreshStarterPack(async () => ({ foods: [food("honey", "Honey", { calories: 90 }), food("egg")] }));
  const renewed = { calories: 90, status: "approved", createdById: "ben", cachedAt };
  expect(await getCachedFoods()).toMatchObject([{ id: "honey", ...renewed }]);

  // The food in a meal's response may have fewer fields than in the library.
  const counted = { servingSize: 3, servingUnit: "piece", sourceType: "user_submitted", brandName: "Tamr" };
  await rememberRecentFood(food("date", "Date", { calories: 60, ...counted }));
  renewFoodsAsync([food("date", "Date", { calories: 66, servingSize: 3 })]);
  await upsertFoods([food("egg")]);
  expect(await getFoodsByIds(["date"])).toMatchObject([{ calories: 66, ...counted }]);
});

describe("a food that isn't public", () => {
  const syrup = food("syrup", "Cough syrup", { status: "private", createdById: "ann" });
  const found = async (owner: string) => {
    writeLocalDataOwner(owner);
    const searched = ids(await searchCachedFoods("cough"));
    expect(ids(await getCachedFoods()).sort()).toEqual([...searched].sort());
    return searched.sort();
  };

  test("is found only by the accounts for which it was cached, even if it is written after a sign-out", async () => {
    writeLocalDataOwner("ann");
    const keeping = upsertFoods([syrup, food("drops", "Cough drops", { status: "approved" })]);
    writeLocalDataOwner("ben");
    await keeping;
    expect([await found("ben"), await found("ann")]).toEqual([["drops"], ["drops", "syrup"]]);
    // Ben's coach plans it for him. Foods in plans lack `status` and `createdById`.
    writeLocalDataOwner("ben");
    await upsertFoods([food("syrup", "Cough syrup")]);
    expect([await found("ben"), await found("ann"), await found("cleo")]).toEqual([
      ["drops", "syrup"],
      ["drops", "syrup"],
      ["drops"],
    ]);
  });

  test("is deleted with the last account for which it was cached", async () => {
    const tea = food("tea", "Cough tea", { status: "pending", createdById: "coach" });
    writeLocalDataOwner("ben");
    await toggleFavoriteFood(tea);
    writeLocalDataOwner("ann");
    await upsertFoods([syrup, tea, food("drops", "Cough drops")]);
    await clearUserFoodCacheMeta();
    expect(ids(await getFoodsByIds(["syrup", "tea", "drops"]))).toEqual(["tea", "drops"]);
    expect(await found("ben")).toEqual(["drops", "tea"]);
  });

  test("cached by an older version, is found by its creator and by those who have it in a list", async () => {
    jest.resetModules();
    const cache: typeof import("./food-cache") = require("./food-cache");
    const stores: typeof import("./stores") = require("./stores");
    const { writeLocalDataOwner: signIn }: typeof import("./data-owner") = require("./data-owner");
    const kept = [syrup, food("drops", "Cough drops", { status: null, createdById: "coach" })];
    await stores.setTogether(
      [...kept.map((each): [string, unknown] => [`food:${each.id}`, each]), ["meta:recent/cleo", ["syrup"]]],
      stores.createStore("korvane-food-cache", "v1"),
    );
    const foundBy = async (owner: string) => {
      signIn(owner);
      return ids(await cache.searchCachedFoods("cough"));
    };
    expect([await foundBy("ann"), await foundBy("ben"), await foundBy("cleo")]).toEqual([
      ["syrup", "drops"],
      ["drops"],
      ["syrup", "drops"],
    ]);
  });
});
