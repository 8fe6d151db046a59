import { plannedTotalsForDay } from "./day-targets";
import { foodInGrams } from "./food-amounts";
import { sumMealLogsMacros } from "./macros";
import { templateToNutritionForm } from "./plan-form";
import { dayLogged, templateListKcal } from "./plan-week";
import { emptyRecipeIngredient, sumIngredientMacros } from "./recipe-ingredients";

// Entered as "3 pieces, 210 kcal": one piece has 70, wherever the food turns up.
const food = { id: "f1", servingSize: 3, servingUnit: "piece", calories: 210, sourceType: "user_submitted" };

test.each([
  [3, "piece", 210],
  [1, "pcs", 70],
  [3, "g", 210],
  [300, "g", 210],
  [50, "g", 35],
])("%p %s hold %p kcal in a day, a plan and a recipe", (quantity, unit, calories) => {
  const amount = { quantity, unit };
  expect(sumMealLogsMacros([{ foods: [{ food, ...amount }] }]).calories).toBeCloseTo(calories);

  const meals = [{ foods: [{ food, ...amount }] }];
  expect(plannedTotalsForDay(meals, "2026-12-21").calories).toBeCloseTo(calories);
  expect(templateListKcal({ meals })).toBe(calories);
  const form = templateToNutritionForm({ meals }, "en");
  expect(dayLogged(form?.meals, "monday").calories).toBeCloseTo(calories);

  if (unit === "g" && quantity === 3) return; // Only old entries have a serving in grams.
  const row = emptyRecipeIngredient({ ...foodInGrams(food), ...amount });
  expect(sumIngredientMacros([row]).calories).toBeCloseTo(calories);
});
