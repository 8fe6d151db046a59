import { findMealByKey, stableMealKey } from "./meal-keys";

test("a plan's meal is found again after a save", () => {
  const meal = { localId: "meal-1", mealKey: "lunch", name: "Lunch" };
  expect(stableMealKey(meal)).toBe("everyday|lunch|Lunch");
  expect(findMealByKey([meal], "meal-1")).toBe(meal);
  expect(findMealByKey([{ ...meal, localId: undefined, id: "7" }], "everyday|lunch|Lunch")).toMatchObject({
    id: "7",
  });
  expect([findMealByKey([meal], ""), findMealByKey(null, "meal-1"), stableMealKey(null)]).toEqual([
    null,
    null,
    null,
  ]);
});
