import { categoriesForFilters, dietParamsForFilters, foodMatchesFilters } from "./food-filters";
import { type HistorySort, mergeFoodLists, sortedHistory, withoutDuplicateFoods } from "./food-lists";
import { foodNameForQuery } from "./food-names";
import { mergeSearchResults, rankFoods, scoreLocalMatch } from "./food-ranking";
import type { Food } from "./records";

const BRAND = "Farm";

test.each<[Food["name"], string | null, number]>([
  ["Egg", null, 0],
  ["Egg, whole, raw", null, 1],
  ["Egg, scrambled", null, 2],
  ["Egg white", BRAND, 3],
  ["Egg noodles", null, 4],
  ["Egg noodles", BRAND, 6],
  ["Scrambled egg", BRAND, 5],
  ["Soup (egg) of the day", null, 5],
  ["Eggplant", null, 6],
  ["…!", null, 90],
  [{ de: "Ei", en: "Egg", ar: "بيض" }, null, 0],
  [{ ar: "Egg", de: "Ei" }, null, 6],
  [null, null, 90],
])("%j of the brand %p has rank %i for Egg", (name, brandName, rank) => {
  expect(scoreLocalMatch({ name, brandName }, " Egg ")).toBe(rank);
});

test("the best matches come first, and of equal ones the shorter name", () => {
  const names = ["Rice pudding", "Fried rice", "Rice cake", "Rice, wild, cooked", "Rice, cooked", "Rice"];
  expect(
    rankFoods(
      names.map((name) => ({ name })),
      "rice",
    ).map(({ name }) => name),
  ).toEqual(["Rice", "Rice, cooked", "Rice, wild, cooked", "Rice cake", "Rice pudding", "Fried rice"]);
});

test("a food in several lists stays at its first place", () => {
  const mine: Food = { id: "1", name: "mine" };
  const merged = mergeFoodLists([mine, { name: "no id" }], null, [{ id: "2" }, { id: "1", name: "theirs" }]);
  expect(merged).toEqual([mine, { id: "2" }]);
});

describe("what a text finds", () => {
  const foods = (...names: string[]): Food[] => names.map((name) => ({ id: name, name }));
  const namesFound = (device: Food[], pages: Food[][]) =>
    mergeSearchResults("rice", { device, pages, limit: 2 }).map(({ name }) => name);
  const device = foods("Rice cakes", "Rice", "Fried rice");

  test("comes from the device until the server has sent something", () => {
    expect(namesFound(device, [])).toEqual(["Rice", "Rice cakes"]);
    expect(namesFound(device, [[]])).toEqual(["Rice", "Rice cakes"]);
  });

  test("has every food of the server, and only the best matches of the device", () => {
    expect(namesFound(device, [foods("Rice wine", "Licorice"), foods("Rice pudding", "Licorice")])).toEqual([
      "Rice",
      "Rice wine",
      "Licorice",
      "Rice pudding",
    ]);
  });

  test("shows the server's values of a food that both have", () => {
    const [food] = mergeSearchResults("rice", {
      device: [{ id: "1", name: "Rice", calories: 100 }],
      pages: [[{ id: "1", name: "Rice", calories: 130 }]],
      limit: 2,
    });
    expect(food?.calories).toBe(130);
  });
});

test("of foods that look the same the verified one stays, at its own place", () => {
  const rice = { name: "White  rice", calories: 130.4, servingSize: 100, servingUnit: "g", brandName: null };
  const list: Food[] = [
    { ...rice, id: "first" },
    { ...rice, id: "brand", brandName: "Farm" },
    { ...rice, id: "verified", name: " white Rice", calories: "130", isVerified: true },
    { ...rice, id: "verified too", isVerified: true },
    { ...rice, id: "unit", servingUnit: "ml" },
  ];
  const nameOf = ({ name }: Food) => String(name);
  expect(withoutDuplicateFoods(list, nameOf).map(({ id }) => id)).toEqual(["brand", "verified", "unit"]);
  expect(withoutDuplicateFoods(list.slice(0, 1), nameOf)).toHaveLength(1);
});

test.each<[HistorySort, string[]]>([
  ["recent", ["b", "a", "c"]],
  ["frequent", ["b", "c", "a"]],
  ["alphabetical", ["c", "a", "b"]],
])("the history by %p", (sort, ids) => {
  const foods: Food[] = [
    { id: "b", name: "Zucchini" },
    { id: "a", name: "beef" },
    { id: "c", name: "Äpfel" },
  ];
  const by = { pickCounts: { b: 5, c: 5 }, nameOf: ({ name }: Food) => String(name), language: "de" };
  expect(sortedHistory(foods, sort, by).map(({ id }) => id)).toEqual(ids);
});

test("filters ask for every spelling of a category, and know them all on the device", () => {
  expect(categoriesForFilters(["chicken", "unknown", "meat"])).toEqual([
    "poultry",
    "beef",
    "pork",
    "lamb",
    "processed-meat",
    "Meat",
  ]);
  expect(foodMatchesFilters({ category: "Processed Meat" }, ["eggs", "meat"])).toBe(true);
  expect(foodMatchesFilters({ category: "Processed Meat" }, ["eggs"])).toBe(false);
  expect(foodMatchesFilters({}, ["other"])).toBe(false);
  expect(foodMatchesFilters({}, [])).toBe(true);
});

test("the strictest of the chosen diets counts, and all that a food must be free of", () => {
  const diet = (id: string, params: Record<string, string>) =>
    ({ id, params, icon: "ph-dots-three", labelKey: "foodSearch.filters.other" }) as const;
  const filters = [
    diet("vegan", { diet: "vegan" }),
    diet("vegetarian", { diet: "vegetarian" }),
    diet("noNuts", { free: "nuts" }),
    diet("noMilk", { free: "milk" }),
  ];
  expect(dietParamsForFilters(["noMilk", "vegetarian", "noNuts", "vegan"], filters)).toEqual({
    diet: "vegan",
    free: "nuts,milk",
  });
});

test.each([
  [{ de: "Kaffee", en: "Café" }, "cafe", "de", "Café"],
  [{ de: "Kaffee", en: "Coffee" }, "ff", "de", "Kaffee"],
  [{ en: "Brown rice", ar: "أرز بني" }, "ارز", "en", "أرز بني"],
  [{ en: "Chicken", ar: "دَجَاجَة" }, "دجاجه مشوية", "en", "دَجَاجَة"],
  [{ en: "Milk", ar: "حليب" }, "قهوة", "de", "حليب"],
  [{ en: "Milk", de: "" }, "xy", "de", "Milk"],
  [{ en: "Milk", de: "Milch" }, "m", "de", "Milch"],
  ["Plain name", "xy", "de", "Plain name"],
])("%j, searched as %p in %p, shows %p", (name, text, locale, shown) => {
  expect(foodNameForQuery(name, text, locale)).toBe(shown);
});
