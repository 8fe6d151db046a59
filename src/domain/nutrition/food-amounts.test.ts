import { translate } from "@/i18n/translate";
import {
  amountToGrams,
  burnMinutesForCalories,
  convertAmountBetweenUnits,
  defaultAmountForFood,
  foodInGrams,
  formatAmountLabel,
  macroCalorieShares,
  normalizeAmountUnit,
  pieceLabelKey,
  referenceServingGrams,
  resolveStoredFoodAmount,
  scaleFoodMacros,
  unitLabel,
} from "./food-amounts";
import { mealLogFoodMacros } from "./macros";
import { planFoodMacros } from "./plan-meals";

const egg = { servingSize: 50, calories: 78 };

test.each([
  [" Slices ", "pcs"],
  ["plate", "pcs"],
  ["CUP", "cup"],
  ["kg", "g"],
  ["", "g"],
  [null, "g"],
])("reads the unit %p as %s", (text, unit) => {
  expect(normalizeAmountUnit(text)).toBe(unit);
});

test.each([
  [1, "cup", null, 240],
  ["2", "eggs", egg, 100],
  [3, "pcs", {}, 300],
  [1, "kg", null, 1],
  [-2, "g", null, 0],
  ["some", "g", null, 0],
  [true, "g", null, 0],
])("weighs %p %s", (amount, unit, food, grams) => {
  expect(amountToGrams(amount, unit, food)).toBe(grams);
});

test.each([
  [100, "g", "oz", 3.53],
  [10, "g", "tbsp", 0.7],
  [150, "g", "pcs", 3],
  [1, "g", "cup", 0],
])("converts %p %s to %s", (amount, from, to, result) => {
  expect(convertAmountBetweenUnits(amount, from, to, egg)).toBe(result);
});

test("splits energy into shares that sum to 100", () => {
  expect(macroCalorieShares(10, 10, 10)).toMatchObject({
    carbsPercent: 24,
    fatPercent: 53,
    proteinPercent: 23,
    total: 170,
  });
  expect(macroCalorieShares(0, 0, 0)).toMatchObject({ carbsPercent: 0, fatPercent: 0, proteinPercent: 0 });
});

test("counts at least a minute to burn any energy", () => {
  expect(burnMinutesForCalories(250)).toEqual({ running: 22, swimming: 19, cycling: 30, strength: 35 });
  expect(burnMinutesForCalories(5)).toEqual({ running: 1, swimming: 1, cycling: 1, strength: 1 });
  expect(burnMinutesForCalories("?")).toEqual({ running: 0, swimming: 0, cycling: 0, strength: 0 });
});

test.each([
  [150, "slice", 150, "g"],
  [12, "piece", 12, "pcs"],
  [500, "pcs", 500, "g"],
  [501, "pcs", 501, "pcs"],
  [20, "oz", 20, "g"],
  [16, "oz", 16, "oz"],
  [2, "Cup", 2, "cup"],
  [45, "tbsp", 45, "g"],
  [0, "cup", 0, "g"],
])("reads a stored %p %s as %p %s", (quantity, unit, readQuantity, readUnit) => {
  expect(resolveStoredFoodAmount({ quantity, unit })).toEqual({ quantity: readQuantity, unit: readUnit });
});

test("writes amounts without grouping or trailing zeros", () => {
  expect(formatAmountLabel(2, "cup", "cups")).toBe("2 cups");
  expect(formatAmountLabel(1234.456, "g")).toBe("1234.46 g");
  expect(formatAmountLabel("some", "g")).toBe("0 g");
});

test("offers one serving in grams", () => {
  expect(defaultAmountForFood({ servingSize: 0.4 })).toEqual({ quantity: 100, amount: "100", unit: "g" });
  expect(defaultAmountForFood({ servingSize: 30, servingUnit: "piece" }).quantity).toBe(30);
  expect(pieceLabelKey({ servingUnit: " Slices" })).toBe("slice");
  expect(pieceLabelKey({ servingUnit: "piece" })).toBe("pcs");
  const inGerman = (unit: string) => unitLabel(unit, (key) => translate("de", key));
  expect(["piece", "plate", "egg", "scoop"].map(inGerman)).toEqual(["Stk", "Teller", "Ei", "scoop"]);
});

describe("a serving that was entered as a count", () => {
  const own = { sourceType: "user_submitted" };

  test.each([
    ["3 own pieces", { servingSize: 3, servingUnit: "piece", calories: 30, ...own }, 300, 100],
    ["2 pieces too rich for 2 g", { servingSize: 2, servingUnit: "piece", calories: 104 }, 200, 100],
    ["half a cup", { servingSize: "0.5", servingUnit: "cup", calories: 50 }, 120, 240],
    ["a plate", { servingSize: 1, servingUnit: "plate", calories: 600 }, 100, 100],
    ["a spoon of oil", { servingSize: 1, servingUnit: "tbsp", calories: 120 }, 15, 15],
    ["two spoons of nut butter", { servingSize: 2, servingUnit: "tbsp", calories: 190 }, 30, 30],
    ["a spoon of soy sauce", { servingSize: 1, servingUnit: "tbsp", calories: 8 }, 15, 15],
    ["a teaspoon of mustard", { servingSize: 1, servingUnit: "tsp", calories: 3 }, 5, 5],
    ["an ounce of cucumber", { servingSize: 1, servingUnit: "oz", calories: 4 }, 28.3495, 28.3495],
    ["a teaspoon that weighs 4 g", { servingSize: 4, servingUnit: "tsp", calories: 16 }, 4, 4],
    ["a cake in words that nobody knows", { servingSize: 1, servingUnit: "Stück", calories: 250 }, 100, 100],
    ["an olive of 4 g", { servingSize: 4, servingUnit: "piece", calories: 6 }, 4, 4],
    ["a piece of 30 g", { servingSize: 30, servingUnit: "piece", calories: 300, ...own }, 30, 30],
    ["5 g of a spice", { servingSize: 5, servingUnit: "g", calories: 15, ...own }, 5, 5],
  ])("%s", (_, food, servingGrams, oneInGrams) => {
    expect(referenceServingGrams(food)).toBe(servingGrams);
    expect(amountToGrams(1, "pcs", food)).toBe(oneInGrams);
    // The serving as written holds the food's values, by itself and in a row that keeps no serving unit.
    const row = foodInGrams(food);
    expect(scaleFoodMacros(food, servingGrams, "g").calories).toBe(food.calories);
    expect(row.servingSize).toBe(oneInGrams);
    expect(scaleFoodMacros(row, servingGrams, "g").calories).toBeCloseTo(food.calories);
    expect(foodInGrams({ ...food, ...row })).toEqual(row);
  });

  test("is one serving when it was stored in grams", () => {
    const cups = { servingSize: 2, servingUnit: "cup" };
    expect(resolveStoredFoodAmount({ quantity: 2, unit: "g" }, cups)).toEqual({ quantity: 2, unit: "cup" });
    expect(resolveStoredFoodAmount({ quantity: 3, unit: "g" }, cups)).toEqual({ quantity: 3, unit: "g" });
  });

  test("is counted in its own word, too", () => {
    const scoop = { servingSize: 1, servingUnit: "Scoop", calories: 120 };
    expect(mealLogFoodMacros({ quantity: 2, unit: "scoop", food: scoop }).calories).toBe(240);
    expect(planFoodMacros({ quantity: 2, unit: "scoop", food: scoop }).calories).toBe(240);
    expect(scaleFoodMacros(scoop, 2, "scoop").calories).toBe(240);
  });
});
