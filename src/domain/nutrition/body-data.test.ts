import { type BodyValue, isInBounds } from "./body-data";

test.each<[BodyValue, number, number]>([
  ["weightKg", 25, 300],
  ["ageYears", 13, 100],
  ["targetCalories", 800, 6000],
])("%s takes both ends of its range and nothing beyond", (key, least, most) => {
  const values = [least - 0.1, least, most, most + 0.1, 0, Number.NaN];
  expect(values.map((value) => isInBounds(key, value))).toEqual([false, true, true, false, false, false]);
});
