import {
  bmiCategory,
  calculateBmi,
  calculateMacros,
  calculateMacroTargets,
  calculateTdee,
  estimateBodyFatPercent,
} from "./body-calculator";

const targets = (calories: number, protein: number, carbs: number, fat: number) => ({
  targetCalories: calories,
  targetProteinG: protein,
  targetCarbsG: carbs,
  targetFatG: fat,
});

test("a man of 80 kg", () => {
  expect(calculateBmi(80, 180)).toBe(24.7);
  expect(estimateBodyFatPercent(24.7, 30, "male")).toBe(20.3);
  const tdee = calculateTdee(80, 180, 30, "male", "intermediate") ?? 0;
  expect(tdee).toBe(2448);
  expect(calculateMacroTargets(tdee, "weightLoss", 80)).toEqual(targets(1958, 160, 208, 54));
  expect(calculateMacroTargets(tdee, "muscleGain", 80)).toEqual(targets(2748, 160, 356, 76));
  expect(calculateMacroTargets(tdee, "maintenance")).toEqual(targets(2448, 184, 275, 68));
});

test("the gender decides energy and body fat differently", () => {
  const tdeeOf = (gender: string | null) => calculateTdee(60, 165, 40, gender, "beginner");
  expect([tdeeOf("female"), tdeeOf("other"), tdeeOf(null)]).toEqual([1524, 1624, 1724]);
  expect(estimateBodyFatPercent(22, 40, "other")).toBe(estimateBodyFatPercent(22, 40, "female"));
  expect(calculateTdee(60, 165, 40, "female", "athlete")).toBe(1524);
});

test("losing weight takes 350 to 750 kcal off", () => {
  expect(calculateMacroTargets(1524, "weightLoss").targetCalories).toBe(1174);
  expect(calculateMacroTargets(4000, "weightLoss").targetCalories).toBe(3250);
  expect(calculateMacroTargets(300, "weightLoss")).toEqual({
    targetCalories: 0,
    targetProteinG: null,
    targetCarbsG: null,
    targetFatG: null,
  });
});

test("a heavy person's protein may leave no room for carbohydrate", () => {
  expect(calculateMacros(1200, 150)).toEqual({ targetProteinG: 300, targetCarbsG: 0, targetFatG: 33 });
  expect(calculateMacros(2000)).toEqual({ targetProteinG: 150, targetCarbsG: 224, targetFatG: 56 });
});

test("missing values give no figures", () => {
  expect(calculateBmi(80, 0)).toBeNull();
  expect(estimateBodyFatPercent(null, 30, "male")).toBeNull();
  expect(calculateTdee(80, Number.NaN, 30, "male", "expert")).toBeNull();
  expect([18.4, 18.5, "25", 30, 0, "?", null].map(bmiCategory)).toEqual([
    "underweight",
    "normal",
    "overweight",
    "obese",
    null,
    null,
    null,
  ]);
});
