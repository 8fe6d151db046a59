import { mealInsightFor } from "./meal-insights";

const nothing = { calories: 0, protein: 0 };

test.each([
  [
    "crosses the line",
    { calories: 350 },
    { calories: 1900 },
    { calories: 2000 },
    "calories_over",
    { calories: 250 },
  ],
  ["came after the line", { calories: 300 }, { calories: 2250 }, { calories: 2000 }, undefined, undefined],
  ["ends on the line", { calories: 300 }, { calories: 1900 }, { calories: 2000 }, undefined, undefined],
  ["completes the protein", { protein: 30 }, { protein: 120 }, { protein: 150 }, "protein_on_track", {}],
  ["had the protein before", { protein: 30 }, { protein: 150 }, { protein: 150 }, undefined, undefined],
  ["is salty", { sodium: 2300 }, nothing, nothing, "high_sodium_hydrate", {}],
  ["doesn't tell its salt", { sodium: null }, { sodium: 2299 }, nothing, undefined, undefined],
  [
    "is mostly carbs",
    { protein: 10, carbs: 60, fat: 5, sodium: null },
    { protein: 50 },
    { protein: 120 },
    "low_protein_high_carb",
    { grams: 60 },
  ],
  ["is too small", { protein: 0, carbs: 35 }, nothing, { protein: 120 }, undefined, undefined],
  [
    "does two things",
    { calories: 900, protein: 60 },
    { calories: 1900, protein: 100 },
    { calories: 2000, protein: 150 },
    "calories_over",
    { calories: 800 },
  ],
])("a meal that %s", (_case, meal, eatenBefore, targets, ruleId, params) => {
  const insight = mealInsightFor({ meal, eatenBefore, targets });
  expect([insight?.ruleId, insight?.params]).toEqual([ruleId, params]);
});
