import type { Measurement } from "../day/records";
import { estimateFor, hasOwnTarget, newestMeasured } from "./body-estimate";
import type { NutritionProfile } from "./records";

const PROFILE: NutritionProfile = {
  heightCm: 180,
  ageYears: 30,
  gender: "male",
  activityLevel: "moderate",
  goal: "maintenance",
  weightKg: 70,
};

test("figures follow the newest measured weight, else the profile's", () => {
  const measured: Measurement[] = [
    { date: "2026-05-02", weight: "80" },
    { date: "2026-05-02", weight: 90 },
    { date: "2026-04-01", weight: 95, bodyFat: 0 },
  ];
  expect(estimateFor(measured, PROFILE)).toEqual({
    bmi: 24.7,
    category: "normal",
    bodyFat: 20.3,
    measuredBodyFat: false,
    estimatedBodyFat: 20.3,
    tdee: 2448,
    targetCalories: 2448,
    targetProteinG: 160,
    targetCarbsG: 299,
    targetFatG: 68,
  });
  expect(estimateFor(measured, { ...PROFILE, goal: "weightLoss" })).toMatchObject({
    targetCalories: 1958,
    targetProteinG: 160,
    targetCarbsG: 208,
    targetFatG: 54,
  });
  expect(estimateFor([{ date: "2026-01-01", bodyFat: 15 }], PROFILE)).toMatchObject({
    bmi: 21.6,
    bodyFat: 15,
    measuredBodyFat: true,
  });
  expect(estimateFor(measured, { ...PROFILE, heightCm: null })).toBeNull();
});

test("a target is the client's own when the body asks for another", () => {
  expect(
    [{ ...PROFILE, targetCalories: 2600 }, { ...PROFILE, targetCalories: 2310 }, PROFILE].map(hasOwnTarget),
  ).toEqual([true, false, false]);
});

test("a check-in without a date counts from when it was made", () => {
  const undated = { createdAt: "2026-06-01T08:00:00Z", weight: 71 };
  expect(newestMeasured([{ date: "2026-05-02", weight: 80 }, undated], "weight")).toBe(71);
  expect(newestMeasured([], "weight")).toBeNull();
});
