import {
  emptyRecipeIngredient,
  ingredientsToRecipeJson,
  macroSharesFromTotals,
  perServingMacros,
  recipeIngredientsAsFoods,
  recipeJsonToIngredients,
  recipeServingGrams,
  sumIngredientMacros,
} from "./recipe-ingredients";

const rice = { foodId: "rice", name: "Rice", quantity: 400, unit: "g", calories: 130, servingSize: 100 };

test("sums a recipe and shares it among its servings", () => {
  const rows = [
    emptyRecipeIngredient({ quantity: 200, calories: 50 }),
    emptyRecipeIngredient({ quantity: 2, unit: "egg", calories: 350, servingSize: 60 }),
  ];
  const totals = sumIngredientMacros(rows);
  expect(totals).toMatchObject({ grams: 320, calories: 800 });
  expect(perServingMacros(totals, "4")).toMatchObject({ grams: 80, calories: 200 });
  expect(perServingMacros(totals, "some").calories).toBe(800);
  expect(sumIngredientMacros(null).grams).toBe(0);
});

test.each([
  [
    2,
    [
      { ...rice, quantity: 200 },
      { ...rice, quantity: 2, unit: "pcs", servingSize: 50 },
    ],
    150,
  ],
  [2, [rice, "a pinch of salt"], null],
  [2, [rice, { name: "Flour, 300 g" }], null],
  [2, null, null],
])("a serving of a recipe for %p with %j weighs %p g", (servings, ingredients, grams) => {
  expect(recipeServingGrams({ servings, ingredients })).toBe(grams);
});

test("rounds each energy share by itself", () => {
  const split = { carbsPercent: 24, fatPercent: 53, proteinPercent: 24 };
  expect(macroSharesFromTotals({ carbs: 10, fat: 10, protein: 10 })).toEqual(split);
});

test("saving gives ingredients without a food back as they were stored", () => {
  const salt = { name: "Salt", amount: "a pinch" };
  const stored = ["2 eggs", salt, rice, null];
  const rows = recipeJsonToIngredients(stored);
  expect(rows.map(({ name }) => name)).toEqual(["2 eggs", "Salt", "Rice"]);
  expect(ingredientsToRecipeJson([...rows, emptyRecipeIngredient({ name: "new" })])).toEqual([
    "2 eggs",
    salt,
    { ...rice, protein: 0, carbs: 0, fat: 0, imageUrl: "" },
  ]);
  expect(recipeJsonToIngredients({ 0: rice })).toEqual([]);
});

test("a missing quantity is 100, a stored 0 stays", () => {
  const quantities = recipeJsonToIngredients([
    { ...rice, quantity: null },
    { ...rice, quantity: 0 },
  ]);
  expect(quantities.map(({ quantity }) => quantity)).toEqual([100, 0]);
});

test.each([
  [4, 1, 100],
  [4, 0.1, 25],
  [null, 1, 400],
])("a recipe for %p gives a plan %p serving", (servings, chosen, quantity) => {
  const [pick] = recipeIngredientsAsFoods({ servings, ingredients: ["salt", rice] }, chosen);
  expect(pick).toMatchObject({ id: "rice", quantity, unit: "g", servingUnit: "g", calories: 130 });
});

test("a small serving weight is no count of cups in a plan", () => {
  const spice = { foodId: "cumin", quantity: 0.5, unit: "cup", calories: 20, servingSize: 5 };
  const milk = { foodId: "milk", quantity: 3, unit: "cup", calories: 60, servingSize: 100 };
  const picks = recipeIngredientsAsFoods({ servings: 2, ingredients: [spice, milk] });
  expect(picks.map(({ quantity, unit, servingUnit }) => [quantity, unit, servingUnit])).toEqual([
    [0.25, "cup", "g"],
    [1.5, "cup", "cup"],
  ]);
});
