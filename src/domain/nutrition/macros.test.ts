import { initialFoodAmount } from "./food-detail";
import {
  formatMacroFixed,
  formatNutritionNumber,
  mealLogFoodMacros,
  resolveNutritionTargets,
  sumMealLogsMacros,
} from "./macros";
import type { LoggedFood } from "./records";

const rice = { servingSize: 100, calories: 200, protein: 4, carbs: 44, fat: 1 };
const bread = { servingSize: 30, servingUnit: "slice", calories: 75 };
const strawberry = { servingSize: 12, servingUnit: "piece", calories: 4 };

test.each<[string, LoggedFood, number]>([
  ["follows the library food", { food: rice, quantity: 150, unit: "g", calories: 9 }, 300],
  ["uses its own values without a serving size", { food: { ...rice, servingSize: 0 }, calories: "12" }, 12],
  ["uses its own values without an amount", { food: rice, quantity: 0, calories: 34 }, 34],
  ["uses its own values without a food", { quantity: 2, unit: "cup", calories: "none" }, 0],
  ["takes a large count for grams", { food: bread, quantity: 150, unit: "slice" }, 375],
])("a logged food %s", (_, logged, calories) => {
  expect(mealLogFoodMacros(logged).calories).toBe(calories);
});

// Sum and editor must agree: else opening an entry and saving it would change it.
test.each<[string, LoggedFood, number, object]>([
  [
    "25 strawberries",
    { food: strawberry, quantity: 25, unit: "pcs", calories: 100 },
    100,
    { amount: "25", unit: "pcs" },
  ],
  [
    "150 g of bread stored as slices",
    { food: bread, quantity: 150, unit: "slice", calories: 370 },
    375,
    { amount: "150", unit: "g" },
  ],
  [
    "a serving of 3 pieces stored as 3 g",
    { food: { servingSize: 3, servingUnit: "piece", calories: 210 }, quantity: 3, unit: "g", calories: 210 },
    210,
    { amount: "3", unit: "pcs" },
  ],
  [
    "3 g of such a food",
    { food: { servingSize: 3, servingUnit: "piece", calories: 300 }, quantity: 3, unit: "g", calories: 3 },
    3,
    { amount: "3", unit: "g" },
  ],
])("the stored energy tells what was meant: %s", (_, logged, calories, start) => {
  expect(mealLogFoodMacros(logged).calories).toBeCloseTo(calories);
  expect(initialFoodAmount(logged.food, logged)).toEqual(start);
});

test("counts pending and unsent meals, but not rejected ones", () => {
  const foods = [{ calories: 100, protein: 1, carbs: null, fat: "2" }];
  const logs = [
    { foods },
    { foods, status: "pending_review" },
    { foods, status: "PENDING_SYNC" },
    { foods, status: "rejected" },
    { foods: null, status: "approved" },
  ];
  expect(sumMealLogsMacros(logs)).toEqual({ calories: 300, protein: 3, carbs: 0, fat: 6 });
  expect(sumMealLogsMacros(null)).toEqual({ calories: 0, protein: 0, carbs: 0, fat: 0 });
});

test("fills missing targets with the defaults", () => {
  const defaults = { calories: 2200, protein: 165, carbs: 240, fat: 70 };
  const profile = { targetCalories: 0, targetProteinG: "180", targetCarbsG: null };
  expect(resolveNutritionTargets({ data: profile })).toEqual({ ...defaults, protein: 180 });
  expect(resolveNutritionTargets(profile)).toEqual({ ...defaults, protein: 180 });
  expect(resolveNutritionTargets(undefined)).toEqual(defaults);
});

test("writes numbers in the reader's language", () => {
  expect(formatNutritionNumber(2200)).toBe("2,200");
  expect(formatNutritionNumber("2200.4", "de")).toBe("2.200");
  expect(formatNutritionNumber(-2.5)).toBe("-2");
  expect(formatNutritionNumber("many")).toBe("0");
  expect([12.5, 0, 1.999, "", null, undefined, "many"].map(formatMacroFixed)).toEqual([
    "12.5",
    "0",
    "2",
    "—",
    "—",
    "—",
    "—",
  ]);
});
