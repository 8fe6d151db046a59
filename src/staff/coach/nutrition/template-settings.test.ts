import { createFormFromTemplate, previewTargets } from "@/domain/nutrition/calculator-form";
import { emptyMeal, emptyMealFood, type NutritionForm } from "@/domain/nutrition/plan-form";
import type { Translate } from "@/i18n/translate";
import { withCopiedDay, withCopiedFood, withFoods, withoutFoods } from "./template-edits";
import { withSettings } from "./template-settings";

const t: Translate = (key) => key;
const food = (foodId: string) => emptyMealFood({ foodId });
const meal = (name: string, mealKey: string, foodId: string, dayType = "monday") =>
  emptyMeal({ name, mealKey, mealTiming: mealKey, dayType, targetCalories: "500", foods: [food(foodId)] });

const template: NutritionForm = {
  id: "t1",
  name: "Week",
  description: "For summer",
  durationWeeks: "8",
  daysPerWeek: "5",
  meals: [
    meal("Oats", "breakfast", "oats"),
    meal("Rice", "lunch", "rice"),
    meal("Bites", "snack", "apple"),
    meal("Bites", "snack", "nuts"),
    meal("Soup", "dinner", "soup", "everyday"),
  ],
};
const typed = { ...createFormFromTemplate(template), name: " New " };
const BODY = { weightKg: "80", heightCm: "180", ageYears: "30" };
const foodsOf = (form: NutritionForm, day?: string) =>
  form.meals
    .filter(({ dayType }) => !day || dayType === day)
    .flatMap(({ foods }) => foods.map(({ foodId }) => foodId));

test("a corrected name changes nothing else", () => {
  expect(withSettings(typed, t)(template)).toEqual({ ...template, name: "New" });
});

test("changed body data give new targets, and every food stays in its meal", () => {
  const withBody = { ...typed, ...BODY };
  const changed = withSettings(withBody, t)(template);
  expect(foodsOf(changed)).toEqual(foodsOf(template));
  expect(changed.meals.map(({ name }) => name)).toEqual(template.meals.map(({ name }) => name));
  const targets = changed.meals.map(({ targetCalories }) => Number(targetCalories));
  expect(targets.every((target) => target > 0 && target !== 500)).toBe(true);
  expect(targets[2]).toBe(targets[3]);
  const ofDay = targets.reduce((sum, target) => sum + target, 0);
  expect(Math.abs(ofDay - previewTargets(withBody).kcal)).toBeLessThan(5);
  expect(createFormFromTemplate(changed)).toMatchObject(BODY);
  expect(JSON.parse(changed.description).text).toBe("For summer");
});

test("changed meal counts rebuild the week; without body data the targets stay", () => {
  const changed = withSettings({ ...typed, mealsPerDay: "4", snacksPerDay: "1" }, t)(template);
  expect(changed.meals).toHaveLength(35);
  expect(foodsOf(changed, "monday")).toEqual(["oats", "rice", "soup", "apple"]);
  expect(changed.meals[0]).toMatchObject({ mealKey: "breakfast", targetCalories: "500" });
});

test("a copied day replaces the other, but not the meals for every day", () => {
  const copied = withCopiedDay(
    "monday",
    "tuesday",
  )({
    ...template,
    meals: [...template.meals, meal("Old", "lunch", "old", "tuesday")],
  });
  expect(foodsOf(copied, "tuesday")).toEqual(["oats", "rice", "apple", "nuts"]);
  expect(foodsOf(copied, "everyday")).toEqual(["soup"]);
  expect(new Set(copied.meals.map(({ localId }) => localId)).size).toBe(copied.meals.length);
});

test("changes to a copied day can be reapplied to what another window has stored", () => {
  const [oats] = template.meals;
  const copyDay = withCopiedDay("monday", "tuesday");
  const copyFood = withCopiedFood(oats?.localId ?? "", oats?.foods[0]?.localId ?? "", oats?.localId ?? "");
  const copied = copyFood(copyDay(template));
  const breakfast = copied.meals.find(({ dayType }) => dayType === "tuesday")?.localId ?? "";
  const again = [
    copyDay,
    copyFood,
    withFoods(breakfast, [food("figs")]),
    withoutFoods(oats?.localId ?? "", [copied.meals[0]?.foods[1]?.localId ?? ""]),
  ].reduce((form, change) => change(form), template);
  expect(foodsOf(again, "tuesday")).toEqual(["oats", "figs", "rice", "apple", "nuts"]);
  expect(foodsOf(again, "monday")).toEqual(foodsOf(template, "monday"));
});
