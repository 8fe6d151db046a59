import { calorieTarget } from "./calorie-target";

const profile = {
  ...{ weightKg: "80", heightCm: 180, ageYears: 30, gender: "male", mealsPerDay: 3 },
  ...{ activityLevel: "moderate", goal: "maintenance" },
};

test("suggests a target from the body data, without saving it: the server calculates it itself", () => {
  const { calculation, text, macros, save } = calorieTarget(profile, null);
  expect([calculation, text]).toEqual([{ tdee: 2448, suggestion: 2448 }, "2448"]);
  expect(macros).toEqual({ targetProteinG: 160, targetCarbsG: 299, targetFatG: 68 });
  // The level's old name is replaced; the other fields are sent with their current values.
  expect(save.change).toEqual({ activityLevel: "intermediate" });
  expect(save.along).toEqual(
    expect.arrayContaining(["weightKg", "heightCm", "ageYears", "gender", "goal", "mealsPerDay"]),
  );
});

test("a typed target is saved with its macros, and so is the return to the suggested one", () => {
  const own = { targetCalories: 2498, targetProteinG: 160, targetCarbsG: 309, targetFatG: 69 };
  expect(calorieTarget(profile, "2498").save.change).toMatchObject(own);
  const back = calorieTarget({ ...profile, ...own }, "2448");
  expect(back.save.change).toMatchObject({ targetCalories: 2448, targetCarbsG: 299 });
});

test("opens with the stored target, and changes neither that nor its macros unless one is typed", () => {
  const own = { targetCalories: 2600, targetProteinG: 190, targetCarbsG: 250, targetFatG: 93 };
  const { text, macros, save } = calorieTarget({ ...profile, ...own }, null);
  expect([text, macros]).toEqual(["2600", { targetProteinG: 190, targetCarbsG: 250, targetFatG: 93 }]);
  expect(save.change).toEqual({ activityLevel: "intermediate" });
});

test.each([
  ["", 0, false],
  ["799", 799, false],
  ["800", 800, true],
  ["2100.5", 2101, true],
  ["6001", 6001, false],
])("typed %p is %s kcal: %p", (typed, target, isValid) => {
  expect(calorieTarget(profile, typed)).toMatchObject({ target, isValid });
});

test("without the body data there is no suggestion", () => {
  expect(calorieTarget({ ...profile, heightCm: null }, null)).toMatchObject({ calculation: null, text: "" });
});
