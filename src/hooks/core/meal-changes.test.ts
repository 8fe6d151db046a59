import { isSameMeal } from "./meal-changes";

test("a meal is recognised though its pieces were weighed on the way, and no other helping of the food", () => {
  const asked = {
    type: "MEAL_COMPLETED",
    payload: { foodId: "balls", mealTiming: "lunch", weight: 300, unit: "g", calories: 210 },
  };
  const stored = (quantity: number, calories: number) => ({
    mealTiming: "lunch",
    foods: [{ foodId: "balls", quantity, unit: "g", calories }],
  });
  expect(isSameMeal(stored(45, 210), asked)).toBe(true);
  expect(isSameMeal(stored(90, 420), asked)).toBe(false);
});
