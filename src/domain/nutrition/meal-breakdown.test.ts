import { mealLogFoodMacros } from "./macros";
import {
  type DraftItem,
  draftItemFromFood,
  draftItemsOf,
  isLoggable,
  itemForLogging,
  sumNutrition,
  withAmount,
  withStep,
  withUnit,
} from "./meal-breakdown";
import type { Food, FoodScanItem } from "./records";

const draftOf = (item: FoodScanItem): DraftItem => {
  const [draft] = draftItemsOf({ items: [item] });
  if (!draft) throw new Error("No item");
  return draft;
};
const EGGS: FoodScanItem = {
  name: "Egg",
  quantity: 2,
  unit: "eggs",
  estimatedQuantityGrams: 120,
  nutrition: { calories: 186, protein: 15, carbs: 1, fat: 13, fiber: 0, sugar: null },
};
const shown = ({ amount, unit, grams }: DraftItem) => [amount, unit, grams];

test("starts with what was estimated, in the unit that was reported", () => {
  expect(shown(draftOf(EGGS))).toEqual(["2", "pcs", 120]);
  expect(shown(draftOf({ quantity: 1, unit: "cup", estimatedQuantityGrams: 200 }))).toEqual([
    "1",
    "cup",
    240,
  ]);
  expect(shown(draftOf({ quantity: 2, unit: "cup", estimatedQuantityGrams: 16 }))).toEqual(["16", "g", 16]);
  expect(shown(draftOf({ quantity: 3, unit: "g", estimatedQuantityGrams: 57.4 }))).toEqual(["57", "g", 57]);
  expect(shown(draftOf({}))).toEqual(["100", "g", 100]);
  expect(shown(draftOf({ estimatedQuantityGrams: null }))).toEqual(["1", "g", 1]);
});

test("keeps the weight when the unit changes, and never steps below the first step", () => {
  const grams = withUnit(draftOf(EGGS), "g");
  expect(shown(grams)).toEqual(["120", "g", 120]);
  expect(withUnit(withStep(grams, 1), "pcs").amount).toBe("2.2");
  const steps = [
    ["10", "g", "10"],
    ["57", "g", "47"],
    ["0.5", "cup", "0.25"],
    ["0.25", "cup", "0.25"],
    ["", "pcs", "1"],
  ] as const;
  for (const [amount, unit, lower] of steps)
    expect(withStep(withAmount({ ...grams, unit }, amount), -1).amount).toBe(lower);
  expect(withUnit(withAmount(grams, ""), "tbsp").amount).toBe("1");
});

test("counts only what has an amount and known values", () => {
  const eggs = draftOf(EGGS);
  expect(["", "0", "1.2.3"].map((text) => isLoggable(withAmount(eggs, text)))).toEqual([false, false, false]);
  expect(["", "0", "1.2.3"].map((text) => withAmount(eggs, text).value)).toEqual([0, 0, null]);
  expect(isLoggable(draftOf({ name: "Soup", nutrition: null }))).toBe(false);
  expect(isLoggable(draftOf({ ...EGGS, eaten: false }))).toBe(false);
  const half = withAmount(eggs, "1");
  expect(itemForLogging(half)).toMatchObject({
    quantityGrams: 60,
    nutrition: { calories: 93, protein: 7.5 },
  });
});

test("knows the fibre of a meal only when each food tells its own", () => {
  const known = draftOf({ ...EGGS, nutrition: { ...EGGS.nutrition, fiber: 3 } });
  const unknown = draftOf({ ...EGGS, nutrition: { calories: 10 } });
  expect(sumNutrition([known, known])).toMatchObject({ calories: 372, fiber: 6, sugar: null });
  expect(sumNutrition([known, unknown])).toMatchObject({ calories: 196, fiber: null });
  expect(sumNutrition([])).toMatchObject({ calories: 0, fiber: null, sodium: null });
});

describe.each([
  [{ servingSize: 1, servingUnit: "cup", calories: 31 }, { quantity: 2, unit: "cup" }, 16, 62],
  [{ servingSize: 1, servingUnit: "tbsp", calories: 64 }, { quantity: 2, unit: "tbsp" }, 42, 128],
  [
    { servingSize: 2, servingUnit: "piece", calories: 180, sourceType: "user_submitted" },
    { quantity: 3, unit: "pcs" },
    45,
    270,
  ],
])("a food served as %j", (food, reported, grams, calories) => {
  const { calories: _, ...withoutCalories } = food;
  test.each([
    ["counted", reported, food],
    ["weighed", { quantity: grams, unit: "g" }, food],
    ["counted, and sent without its calories", reported, withoutCalories],
  ])("starts with its pieces or cups, and the energy of its scan: %s", (_case, amount, matchedFood) => {
    const item = draftOf({ ...amount, matchedFood, estimatedQuantityGrams: grams, nutrition: { calories } });
    expect([item.amount, item.unit]).toEqual([String(reported.quantity), reported.unit]);
    expect(item.scaledNutrition.calories).toBeCloseTo(calories);
    const { quantityGrams: quantity } = itemForLogging(item);
    expect(mealLogFoodMacros({ food, quantity, unit: "g" }).calories).toBeCloseTo(calories);
  });
});

test.each([
  [155, "2"],
  [82, "1.05"],
  [20, "0.26"],
])("%d kcal of a food with 78 a piece are %s pieces", (calories, amount) => {
  const matchedFood = { servingSize: 1, servingUnit: "piece", calories: 78, sourceType: "user_submitted" };
  const nutrition = { calories };
  const egg = draftOf({ quantity: 100, unit: "g", estimatedQuantityGrams: 100, matchedFood, nutrition });
  expect([egg.amount, egg.unit]).toEqual([amount, "pcs"]);
});

test("takes a serving of three pieces for their weight, not for three grams", () => {
  const food = { id: "7", name: "Falafel", servingSize: 3, servingUnit: "piece", calories: 600, protein: 24 };
  const eggs = draftOf(EGGS);
  const picked = draftItemFromFood({ ...food, sourceType: "user_submitted" }, "en", eggs);
  expect(shown(picked)).toEqual(["300", "g", 300]);
  expect(picked.scaledNutrition).toMatchObject({ calories: 600, protein: 24, fiber: null });
  expect(withUnit(picked, "pcs").amount).toBe("3");
  // It has the same place, but a `localId` of its own, and so is logged separately.
  expect(picked.id).toBe(eggs.id);
  expect(picked.scanItem.localId).not.toBe(eggs.scanItem.localId);
});

test("another food in its place weighs what somebody has said, else its own serving", () => {
  const salmon = { id: "8", name: "Salmon", servingSize: 150, calories: 300 };
  const chicken = draftOf({ name: "Chicken", estimatedQuantityGrams: 180, nutrition: { calories: 297 } });
  const [typed, stepped] = [withAmount(chicken, "220"), withStep(draftOf(EGGS), 1)];
  const replaced = [
    typed,
    stepped,
    withUnit(typed, "oz"),
    chicken,
    withUnit(chicken, "oz"),
    withAmount(chicken, ""),
  ];
  expect(replaced.map((item) => shown(draftItemFromFood(salmon, "en", item)))).toEqual([
    ["220", "g", 220],
    ["180", "g", 180],
    ["220", "g", 220],
    ...Array(3).fill(["150", "g", 150]),
  ]);
  const other = draftItemFromFood(salmon, "en", typed);
  expect(other.scaledNutrition.calories).toBeCloseTo(440);
  expect(shown(draftItemFromFood({ ...salmon, servingSize: 90 }, "en", other))).toEqual(["220", "g", 220]);
});

test("three pieces stay three as another food served by the piece, and else have their real weight", () => {
  const byPiece = {
    id: "9",
    servingSize: 1,
    servingUnit: "piece",
    calories: 78,
    sourceType: "user_submitted",
  };
  const nutrition = { calories: 156 };
  const [known, assumed] = [undefined, byPiece].map((matchedFood) =>
    withStep(draftOf({ quantity: 2, unit: "pcs", estimatedQuantityGrams: 100, nutrition, matchedFood }), 1),
  );
  const caloriesAs = (food: Food) =>
    [known, assumed].map((eggs) => draftItemFromFood(food, "en", eggs).scaledNutrition.calories);
  expect(caloriesAs(byPiece)).toEqual([234, 234]);
  expect(caloriesAs({ id: "10", servingSize: 50, calories: 78 })).toEqual([234, 234]);
});
