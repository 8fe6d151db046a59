import type { Food, Recipe } from "@/domain/nutrition/records";
import { amountOf, ingredientsOf, type PickedFood, servingOf } from "./picked-food";

const BALLS: Food = {
  id: "balls",
  servingSize: 3,
  servingUnit: "piece",
  calories: 210,
  sourceType: "user_submitted",
};
const recipe = (servings: number, quantity: number, unit = "g"): Recipe => ({
  servings,
  ingredients: ["a pinch of salt", { foodId: "oats", quantity, unit, servingSize: 100, calories: 372 }],
});
const CAKE: Food = { id: "cake", servingSize: 9, servingUnit: "piece", calories: 35 };

const CASES: { what: string; picked: PickedFood[]; is: object[] }[] = [
  { what: "a serving", picked: servingOf({ id: "egg", servingSize: 30 }), is: [{ quantity: 30, unit: "g" }] },
  { what: "100 g without a serving", picked: servingOf({ id: "egg" }), is: [{ quantity: 100, unit: "g" }] },
  { what: "nothing for a food without an id", picked: servingOf({ name: "Egg" }), is: [] },
  {
    what: "cups",
    picked: amountOf({ id: "milk", servingSize: 250 }, { quantity: 2, unit: "cup" }),
    is: [{ quantity: 2, unit: "cup", servingSize: 250 }],
  },
  {
    what: "a food that is counted, as the library has it",
    picked: amountOf(BALLS, { quantity: 2, unit: "pcs" }),
    is: [{ ...BALLS, quantity: 2, unit: "pcs" }],
  },
  {
    what: "a recipe's share",
    picked: ingredientsOf(recipe(3, 100)),
    is: [{ id: "oats", quantity: 33.33, calories: 372 }],
  },
  {
    what: "ounces that a plan would take for grams: as their weight",
    picked: amountOf({ id: "milk", servingSize: 250 }, { quantity: 20, unit: "oz" }),
    is: [{ quantity: 567, unit: "g" }],
  },
  {
    what: "twenty pieces as their weight, and nineteen as they are",
    picked: [20, 19].flatMap((quantity) => amountOf(CAKE, { quantity, unit: "pcs" })),
    is: [
      { quantity: 180, unit: "g" },
      { quantity: 19, unit: "pcs" },
    ],
  },
  {
    what: "a recipe's many cups as their weight",
    picked: ingredientsOf(recipe(2, 24, "cup")),
    is: [{ quantity: 2880, unit: "g" }],
  },
];

test.each(CASES)("hands over $what", ({ picked, is }) => {
  expect(picked).toEqual(is.map((fields) => expect.objectContaining(fields)));
});
