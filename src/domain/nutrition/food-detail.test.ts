import {
  foodDetailSubmit,
  foodDetailSubmitLabel,
  foodOriginBadge,
  initialFoodAmount,
  scaledFoodMicros,
} from "./food-detail";

test.each([
  ["own, verified", { createdById: 7, isVerified: true }, "7", "addedByYou"],
  ["own, in review", { createdById: "7", status: "pending" }, "7", "pendingReview"],
  ["another's, in review", { createdById: "8", status: "pending" }, "7", null],
  ["the library's", { sourceType: "verified_admin" }, "7", "verified"],
  ["own, user unknown", { createdById: "7" }, null, null],
])("tells where a food comes from: %s", (_, food, userId, badge) => {
  expect(foodOriginBadge(food, { userId })).toBe(badge);
});

test("scales the micronutrients that are known", () => {
  const values = (food: object, scale: number) =>
    scaledFoodMicros(food, scale).map(({ key, value }) => [key, value]);
  expect(values({ fiber: 0, sugar: 4.25, sodium: 123.6 }, 1)).toEqual([
    ["fiber", 0],
    ["sugar", 4.3],
    ["sodium", 124],
  ]);
  expect(values({ fiber: 3, sugar: null }, 1.5)).toEqual([["fiber", 4.5]]);
});

test("starts at the logged amount, else at one serving", () => {
  const food = { servingSize: 30 };
  expect(initialFoodAmount(food, { quantity: 2, unit: "cup" })).toEqual({ amount: "2", unit: "cup" });
  expect(initialFoodAmount(food, { quantity: 0, unit: "cup" })).toEqual({ amount: "30", unit: "g" });
  expect(initialFoodAmount(null)).toEqual({ amount: "100", unit: "g" });
});

test.each([
  ["0.5", "tsp", true],
  ["0", "g", false],
  ["-1", "g", false],
  ["1.2.3", "g", false],
])("an amount of %s %s may be logged: %p", (amount, unit, valid) => {
  expect(foodDetailSubmit({ servingSize: 100 }, amount, unit).valid).toBe(valid);
});

test("the button says where the food goes", () => {
  const t = (key: string, values?: object) => [key, ...Object.values(values ?? {})].join(" ");
  expect(foodDetailSubmitLabel("edit", "Lunch", t)).toBe("app.foodDetail.saveChanges");
  expect(foodDetailSubmitLabel("add", "Lunch", t)).toBe("app.foodDetail.addTo Lunch");
  expect(foodDetailSubmitLabel("add", null, t)).toBe("app.foodDetail.add");
});
