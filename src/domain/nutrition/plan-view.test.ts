import { activePlanToNutritionView, newMealTiming, nextMealTiming, sameMealName } from "./plan-view";

test.each([
  [null, "17:00"],
  [{ mealTiming: "7:30" }, "08:30"],
  [{ mealTiming: "23:30" }, "23:00"],
  [{ mealTiming: "Dinner" }, "20:00"],
  [{ mealTiming: "noon", name: "Lunch" }, "14:00"],
])("the meal after %j comes at %s", (meal, clock) => {
  expect(nextMealTiming(meal)).toBe(clock);
});

test("a new meal comes after the latest of the day, whatever the order", () => {
  expect(newMealTiming([{ mealTiming: "dinner" }, { mealTiming: "snack" }])).toBe("20:00");
  expect(newMealTiming([])).toBe("17:00");
});

test("meals are namesakes whatever the case and the blanks around", () => {
  expect([
    sameMealName(" Lunch ", "lunch"),
    sameMealName("Lunch", "Lunch 2"),
    sameMealName(null, ""),
  ]).toEqual([true, false, true]);
});

test("shows a plan with its gaps filled and unsent rows marked", () => {
  const view = activePlanToNutritionView(
    {
      id: "p",
      name: "Bulk",
      meals: [{ id: "m", foods: [{ localId: "temp-1", pending: true, quantity: 0 }] }],
    },
    "en",
  );
  expect(view).toMatchObject({ id: "p", name: "Bulk", status: "active", startDate: null });
  expect(view?.meals[0]).toMatchObject({ localId: "m", dayType: "everyday", mealTiming: "08:00" });
  expect(view?.meals[0]?.foods[0]).toMatchObject({
    localId: "temp-1",
    pending: true,
    quantity: "0",
    unit: "g",
    calories: 0,
    servingSize: 100,
  });
});
