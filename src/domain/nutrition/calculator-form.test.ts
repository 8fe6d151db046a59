import {
  createFormFromProfile,
  createFormFromTemplate,
  emptyCreateForm,
  encodeCalculatorMeta,
  parseCalculatorMeta,
  previewTargets,
  suggestNutritionTemplateName,
} from "./calculator-form";

test.each([
  ["Anna", ["Anna 1", "anna 3", "Other"], "Anna 4"],
  ["Anna", ["Other", null], "Anna 3"],
  ["Anna", [], "Anna 1"],
  ["Dr. (A+)", ["Dr. (A+) 7", "Dr. AA 9"], "Dr. (A+) 8"],
  [" ", [], "Template 1"],
])("proposes a name after %p and %p", (base, names, proposal) => {
  expect(suggestNutritionTemplateName(base, names)).toBe(proposal);
});

const typed = { ...emptyCreateForm(), name: "Cut", clientId: "c1", weightKg: "80", mealsPerDay: "" };

test("a description keeps the calculator's inputs beside its text", () => {
  const description = encodeCalculatorMeta(typed, "For summer");
  expect(parseCalculatorMeta(description).text).toBe("For summer");
  expect(createFormFromTemplate({ name: "Cut", description })).toEqual(typed);
  expect(parseCalculatorMeta(encodeCalculatorMeta({})).calculator).toMatchObject({ mealsPerDay: "3" });
});

test.each([
  ["Plenty of water", "Plenty of water", false],
  ['{"version":2,"text":"a","calculator":{}}', '{"version":2,"text":"a","calculator":{}}', false],
  ['{"version":"1","calculator":{}}', "", true],
  ['{"version":1,"calculator":null}', '{"version":1,"calculator":null}', false],
  ["null", "null", false],
  [null, "", false],
])("reads the description %p", (description, text, hasCalculator) => {
  const meta = parseCalculatorMeta(description);
  expect([meta.text, meta.calculator !== null]).toEqual([text, hasCalculator]);
});

test("a template without inputs is seeded with its Monday's meals", () => {
  const monday = (name: string) => ({ dayType: "monday", name });
  const meals = [monday("Lunch"), monday("Meal 4"), monday("Snack"), { name: "Dinner" }];
  expect(createFormFromTemplate({ meals })).toMatchObject({ mealsPerDay: "2", snacksPerDay: "1" });
  expect(createFormFromTemplate({ meals: [] })).toMatchObject({ mealsPerDay: "3", snacksPerDay: "0" });
});

test("a client's profile wins over the given meal counts", () => {
  const given = { name: "Plan", clientId: "c1", mealsPerDay: "5" };
  expect(createFormFromProfile(null, given)).toEqual({ ...emptyCreateForm(), ...given });
  const profile = { weightKg: 70.5, heightCm: null, activityLevel: "veryActive", snacksPerDay: 0 };
  expect(createFormFromProfile({ data: profile }, given)).toEqual({
    ...emptyCreateForm(),
    name: "Plan",
    clientId: "c1",
    weightKg: "70.5",
    activityLevel: "advanced",
    snacksPerDay: "0",
  });
  expect(createFormFromProfile({ activityLevel: "lazy" }).activityLevel).toBe("intermediate");
});

test("previews targets once everything is known", () => {
  const nothing = { bmi: null, kcal: 0, protein: 0, carbs: 0, fat: 0, slots: 4 };
  expect(previewTargets(emptyCreateForm())).toEqual(nothing);
  const body = { ...emptyCreateForm(), weightKg: "80", heightCm: "180", snacksPerDay: "x" };
  expect(previewTargets(body)).toEqual({ ...nothing, bmi: 24.7, slots: 3 });
  expect(previewTargets({ ...body, ageYears: "30" })).toEqual({
    bmi: 24.7,
    kcal: 2448,
    protein: 160,
    carbs: 299,
    fat: 68,
    slots: 3,
  });
});
