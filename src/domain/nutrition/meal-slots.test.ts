import { buildMealSlotDefs, countMealsAndSnacks, type MealLike, resolveMealSlotKey } from "./meal-slots";

test.each<[MealLike | null, string]>([
  [{ mealTiming: " Breakfast ", name: "Dinner" }, "breakfast"],
  [{ mealTiming: "12:30", mealKey: "SNACK2" }, "snack2"],
  [{ name: "Meal 5" }, "meal5"],
  [{ name: "Meal 7" }, "snack"],
  [{ name: "Meal 7", mealTiming: "13:10" }, "lunch"],
  [{ name: "Snack 2", mealTiming: "08:00" }, "snack2"],
  [{ name: "snack10" }, "snack"],
  [{ name: "Nachmittagssnack" }, "lunch"],
  [{ name: "FRÜHSTÜCK vor dem Mittag" }, "breakfast"],
  [{ name: "عشاء" }, "dinner"],
  [{ mealTiming: "09:59" }, "breakfast"],
  [{ mealTiming: "10:00" }, "meal4"],
  [{ mealTiming: "16:59" }, "snack"],
  [{ mealTiming: "17:00" }, "dinner"],
  [{ mealTiming: "20:00" }, "snack3"],
  [{ mealTiming: ":30" }, "breakfast"],
  [{ mealTiming: "drink" }, "snack"],
  [null, "snack"],
])("%p belongs to %s", (meal, slot) => {
  expect(resolveMealSlotKey(meal)).toBe(slot);
});

test("counts meals and snacks, with three meals when there are none", () => {
  expect(countMealsAndSnacks([])).toEqual({ mealsPerDay: 3, snacksPerDay: 0 });
  expect(countMealsAndSnacks([{ name: "Snack" }, { name: "Snack 3" }])).toEqual({
    mealsPerDay: 3,
    snacksPerDay: 2,
  });
  expect(countMealsAndSnacks([{ name: "Lunch" }, { name: "Snack" }])).toEqual({
    mealsPerDay: 1,
    snacksPerDay: 1,
  });
});

test.each([
  [1, 0, ["dinner"]],
  [2, "1", ["breakfast", "dinner", "snack"]],
  ["some", 0, ["breakfast", "lunch", "dinner"]],
  [9, 5, ["breakfast", "lunch", "dinner", "meal4", "meal5", "meal6", "snack", "snack2", "snack3"]],
])("lays out a day of %p meals and %p snacks", (meals, snacks, slots) => {
  const defs = buildMealSlotDefs(meals, snacks);
  expect(defs.map(({ mealKey }) => mealKey)).toEqual(slots);
  expect(defs.reduce((sum, { share }) => sum + share, 0)).toBeCloseTo(1);
});
