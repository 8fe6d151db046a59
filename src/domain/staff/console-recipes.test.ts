import type { Recipe } from "../nutrition/records";
import {
  changedRecipe,
  linesOf,
  newRecipe,
  optionalNumber,
  recipeToForm,
  unreadableInRecipe,
} from "./console-recipes";

const oats = { foodId: "oats", name: "Oats", quantity: 80, unit: "g", calories: 370, servingSize: 100 };
const milk = { foodId: "milk", name: { en: "Milk", de: "Milch" }, quantity: 200, unit: "ml", calories: 64 };
const porridge: Recipe = {
  title: "Porridge",
  category: "breakfast",
  servings: 2,
  calories: "410.50",
  ingredients: [oats, milk, "a pinch of salt"],
  instructions: [{ step: 1, text: "Boil." }, "Stir.\nOften."],
};

const edited = (typed: object, recipe = porridge) =>
  changedRecipe({ ...recipeToForm(recipe, "en"), ...typed }, typed, recipe, "en");

test("a recipe fills the form with a line for each ingredient and step", () => {
  expect(recipeToForm(porridge, "de")).toMatchObject({
    servings: "2",
    calories: "410.5",
    fat: "",
    ingredientsText: "Oats\nMilch\na pinch of salt",
    instructionsText: "Boil.\nStir. Often.",
  });
  const odd = { instructions: [{ step: "Bake" }, null, { text: "" }], ingredients: [null, {}] };
  expect(recipeToForm(odd as unknown as Recipe, "en")).toMatchObject({
    servings: "1",
    ingredientsText: "",
    instructionsText: "Bake",
  });
});

const salt = "a pinch of salt";
const kept = { quantity: 200, unit: "ml" };
test.each([
  ["one more", ["Oats", "Milk", salt, "Honey"], [oats, milk, salt, { name: "Honey" }]],
  ["one less", ["Milk", salt], [milk, salt]],
  ["another order", [salt, "Milk", "Oats"], [salt, milk, oats]],
  ["another wording", ["Oats", "Soy drink", salt], [oats, { name: "Soy drink", ...kept }, salt]],
  [
    "another wording beside a new line",
    ["Oats", "Honey", "Soy milk", salt],
    [oats, { name: "Honey" }, { name: "Soy milk", ...kept }, salt],
  ],
  [
    "two where one was",
    ["Oats", "Soy milk", "Rice milk", salt],
    [oats, { name: "Soy milk", ...kept }, { name: "Rice milk" }, salt],
  ],
  ["an amount of their own", ["Oats", "150 ml soy drink", salt], [oats, { name: "150 ml soy drink" }, salt]],
  ["a text reworded", ["Oats", "Milk", "Salt"], [oats, milk, { name: "Salt" }]],
])("ingredients with %s keep what belongs to them", (_, lines, ingredients) =>
  expect(edited({ ingredientsText: ` ${lines.join("\n\n")} \n` })).toEqual({ ingredients }),
);

test("an edit sends what was changed, cleared what was emptied, and steps as they were stored", () => {
  expect(edited({ title: "Oat porridge", category: "", calories: "", servings: "0" })).toEqual({
    title: "Oat porridge",
    category: null,
    calories: null,
    servings: 1,
  });
  expect(edited({ instructionsText: "Boil.\nStir. Often.\nServe." })).toEqual({
    instructions: [{ step: 1, text: "Boil." }, "Stir.\nOften.", "Serve."],
  });
});

test("a new recipe leaves out what is empty, and a slip is marked", () => {
  const empty = recipeToForm({}, "en");
  const typed = { ...empty, title: "Tea", fat: "0", ingredientsText: "Water" };
  expect(newRecipe(typed)).toEqual({
    title: "Tea",
    servings: 1,
    fat: 0,
    ingredients: [{ name: "Water" }],
    instructions: [],
  });
  const slips = { servings: "x", calories: "1.500", protein: "-1", carbs: ".", fat: "1.234" };
  const stored = { ...empty, fat: "1.234" };
  expect([...unreadableInRecipe({ ...empty, ...slips }, stored)]).toEqual([
    "servings",
    "calories",
    "protein",
    "carbs",
  ]);
});

test("texts are read as written", () => {
  expect(linesOf(" a \n\n  b\r\n")).toEqual(["a", "b"]);
  expect(linesOf(null)).toEqual([]);
  expect(["", undefined, "0", "2.5", "."].map(optionalNumber)).toEqual([undefined, undefined, 0, 2.5, null]);
});
