import { rememberRecentFood, upsertFoods } from "@/data/device/food-cache";
import { setLocalDataOwner } from "@/data/device/records";
import { isSameMeal, renewAmount, sendMeal } from "./meal-changes";

const mockWeighed = { id: "balls", name: "Date balls", calories: 210, servingSize: 45, servingUnit: "g" };
jest.mock("@/data/server/endpoints/library", () => ({ library: { food: async () => mockWeighed } }));
jest.mock("@/data/server/endpoints/nutrition", () => ({
  nutrition: { log: async () => ({ data: { id: "meal", foods: [{ food: mockWeighed }] } }) },
}));

const asked = {
  type: "MEAL_COMPLETED",
  payload: { foodId: "balls", mealTiming: "lunch", weight: 300, unit: "g", calories: 210 },
};

test("a meal is matched although its pieces were converted to grams, but no other portion of the food is", () => {
  const stored = (quantity: number, calories: number) => ({
    mealTiming: "lunch",
    foods: [{ foodId: "balls", quantity, unit: "g", calories }],
  });
  expect(isSameMeal(stored(45, 210), asked)).toBe(true);
  expect(isSameMeal(stored(90, 420), asked)).toBe(false);
});

test("every queued meal is converted to grams once its pieces were weighed, not only the first", async () => {
  await setLocalDataOwner("mia");
  await rememberRecentFood({
    ...mockWeighed,
    servingSize: 3,
    servingUnit: "piece",
    sourceType: "user_submitted",
  });
  const weights: unknown[] = [];
  for (const _ of ["first", "second"]) {
    const request = renewAmount.form(asked, await renewAmount.read(asked, {}));
    weights.push(request.payload?.weight);
    await sendMeal(request, {});
    // Writes to the phone's copies run one after the other, so after this one the weighed food of the response is
    // stored.
    await upsertFoods([{ id: "soup", name: "Soup" }]);
  }
  expect(weights).toEqual([45, 45]);
  // Chosen after the weighing, two pieces are two servings, and stay pieces.
  const pieces = { ...asked, payload: { ...asked.payload, weight: 2, unit: "pcs", calories: 420 } };
  expect(renewAmount.form(pieces, await renewAmount.read(pieces, {}))).toEqual(pieces);
});
