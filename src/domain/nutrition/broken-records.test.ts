import { createFormFromTemplate } from "./calculator-form";
import { activeMealPlanFrom, targetsForDay } from "./day-targets";
import { sumMealLogsMacros } from "./macros";
import { templateToNutritionForm } from "./plan-form";
import { templateListKcal, templateMealCount } from "./plan-week";
import { plannedMealEntries } from "./planned-meals";
import { recipeIngredientsAsFoods } from "./recipe-ingredients";

// Parsed, because no type would let such records pass.
const brokenMeals = '[null, 5, {"foods": "rice"}, {"mealTiming": 8, "foods": [null, 7, {"food": "rice"}]}]';

test.each(['"none"', "{}", brokenMeals])("records of a wrong shape count as empty: %s", (json) => {
  const meals = JSON.parse(json);
  const plan = { meals, status: "active", description: '{"version": 1, "calculator"' };
  expect(sumMealLogsMacros(meals).calories).toBe(0);
  expect(targetsForDay({ plan, profile: meals, isoDate: "" }).isFromPlan).toBe(false);
  expect(activeMealPlanFrom(meals)).toBeNull();
  expect(templateToNutritionForm(plan, "en")?.description).toBe(plan.description);
  expect(createFormFromTemplate(plan).snacksPerDay).toBe("0");
  expect(templateListKcal(plan) + templateMealCount(plan)).toBeLessThan(5);
  expect(recipeIngredientsAsFoods({ ingredients: meals })).toEqual([]);
  const day = { meals, isoDate: "2026-12-21", adherenceRow: meals, mealLogs: meals };
  expect(plannedMealEntries(day).every(({ eatenCount }) => eatenCount === 0)).toBe(true);
});
