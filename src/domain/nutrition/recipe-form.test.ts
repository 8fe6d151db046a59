import { type Translate, translate } from "@/i18n/translate";
import {
  editedRecipe,
  ingredientAmountText,
  recipePayload,
  servingMacros,
  unlistedMacros,
} from "./recipe-form";
import { emptyRecipeIngredient, recipeJsonToIngredients } from "./recipe-ingredients";
import type { Recipe } from "./records";

const t: Translate = (key, params) => translate("en", key, params);
const opened = (recipe: Recipe) => {
  const rows = recipeJsonToIngredients(recipe.ingredients);
  return { rows, unlisted: unlistedMacros(recipe, rows) };
};

const OATS = {
  foodId: "oats",
  name: "Oats",
  quantity: 150,
  unit: "g",
  calories: 200,
  protein: 10,
  carbs: 30,
  fat: 5,
};
const CAKE: Recipe = {
  servings: 4,
  calories: 250,
  protein: 5,
  carbs: 30,
  fat: 10,
  ingredients: ["3 apples", { name: "Butter", quantity: 2, unit: "plate" }, OATS],
};

test("the macros of ingredients without a food count as long as one of these is left", () => {
  const { rows, unlisted } = opened(CAKE);
  // 1000 kcal in all, 300 of them from the oats.
  expect(unlisted.calories).toBe(700);
  expect(servingMacros(rows, unlisted, 4).calories).toBe(250);
  expect(servingMacros(rows, unlisted, 2).calories).toBe(500);
  expect(servingMacros(rows.slice(1), unlisted, 2).calories).toBe(500);
  expect(servingMacros(rows.slice(2), unlisted, 2).calories).toBe(150);
  expect(
    servingMacros([...rows, emptyRecipeIngredient({ foodId: "b", calories: 100 })], unlisted, 1).calories,
  ).toBe(1100);
});

test("ingredients with only a name are sent back unchanged", () => {
  const { rows, unlisted } = opened(CAKE);
  expect(rows.map((row) => ingredientAmountText(row, t))).toEqual(["", "2 plate", "150 g"]);
  const { ingredients } = recipePayload({ title: " Cake ", servings: 0.5, rows, unlisted });
  expect(ingredients.slice(0, 2)).toEqual(CAKE.ingredients?.slice(0, 2));
});

test("a new recipe has the macros of its foods, to one decimal", () => {
  const rows = [emptyRecipeIngredient(OATS)];
  const payload = recipePayload({ title: "Porridge", servings: 2, rows, unlisted: unlistedMacros(null, []) });
  expect(payload).toMatchObject({ servings: 2, calories: 150, protein: 7.5, carbs: 22.5, fat: 3.8 });
});

describe("an edited recipe", () => {
  const before = { title: "Cake", servings: 4, rows: opened(CAKE).rows };

  test("keeps its steps and privacy as stored, and gets no defaults for missing ones", () => {
    const stored = { instructions: ["Stir", { step: 2, text: "Bake" }], isPrivate: false };
    expect(editedRecipe({ ...CAKE, ...stored }, before, before)).toMatchObject(stored);
    const { instructions, isPrivate } = editedRecipe({ ...CAKE, instructions: null }, before, before);
    expect([instructions, isPrivate]).toEqual([undefined, undefined]);
  });

  test("keeps what was changed elsewhere since it was opened", () => {
    const sugar = { ...OATS, foodId: "sugar", name: "Sugar", calories: 400 };
    const [apples, butter] = CAKE.ingredients ?? [];
    const stored: Recipe = {
      ...CAKE,
      title: "Apple cake",
      servings: 5,
      ingredients: [apples!, butter!, { ...OATS, quantity: 120 }, sugar],
    };
    const milk = emptyRecipeIngredient({ ...OATS, foodId: "milk", name: "Milk" });
    const rows = [...before.rows.filter(({ foodId }) => foodId !== "oats"), milk];
    const names = ({ ingredients }: ReturnType<typeof editedRecipe>) =>
      ingredients.map((one) => (typeof one === "string" ? one : one.name));

    const saved = editedRecipe(stored, before, { ...before, rows });
    expect([saved.title, saved.servings, names(saved)]).toEqual([
      "Apple cake",
      5,
      ["3 apples", "Butter", "Sugar", "Milk"],
    ]);
    expect(editedRecipe(stored, before, { ...before, title: "Pie", servings: 2 })).toMatchObject({
      title: "Pie",
      servings: 2,
      ingredients: editedRecipe(stored, before, before).ingredients,
    });
  });

  test("isn't changed twice by a retry after a lost response", () => {
    const twice: Recipe = { ...CAKE, ingredients: [OATS, { ...OATS, quantity: 20 }] };
    const opened = { ...before, rows: recipeJsonToIngredients(twice.ingredients) };
    const milk = { ...OATS, foodId: "milk", name: "Milk" };
    const more = [emptyRecipeIngredient(OATS), emptyRecipeIngredient(milk)];
    const edited = { ...opened, rows: [...opened.rows.slice(0, 1), ...more] };
    const first = editedRecipe(twice, opened, edited);
    expect(first.ingredients).toMatchObject([OATS, OATS, milk]);
    expect(editedRecipe(first, opened, edited)).toEqual(first);
  });
});
