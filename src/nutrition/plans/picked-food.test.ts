import type { Food, Recipe } from "@/domain/nutrition/records";
import { amountOf, ingredientsOf, type PickedFood, servingOf } from "./picked-food";

const BALLS: Food = {
  id: "balls",
  servingSize: 3,
  servingUnit: "piece",
  calories: 210,
  sourceType: "user_submitted",
};
const recipe = (servings: number, quantity: number): Recipe => ({
  servings,
  ingredients: ["a pinch of salt", { foodId: "oats", quantity, unit: "g", servingSize: 100, calories: 372 }],
});

const CASES: { what: string; picked: PickedFood[]; is: object[] }[] = [
  { what: "a serving", picked: servingOf({ id: "egg", servingSize: 30 }), is: [{ quantity: 30, unit: "g" }] },
  { what: "a food without one", picked: servingOf({ id: "egg" }), is: [{ quantity: 100, unit: "g" }] },
  { what: "a food without an id", picked: servingOf({ name: "Egg" }), is: [] },
  {
    what: "cups",
    picked: amountOf({ id: "milk", servingSize: 250 }, { quantity: 2, unit: "cup" }),
    is: [{ quantity: 2, unit: "cup", servingSize: 250 }],
  },
  {
    what: "a food that is counted: its values become those of one piece",
    picked: amountOf(BALLS, { quantity: 2, unit: "pcs" }),
    is: [{ quantity: 2, unit: "pcs", servingSize: 100, calories: 70 }],
  },
  {
    what: "a recipe's share",
    picked: ingredientsOf(recipe(3, 100)),
    is: [{ id: "oats", quantity: 33.33, calories: 372 }],
  },
];

test.each(CASES)("hands over $what", ({ picked, is }) => {
  expect(picked).toEqual(is.map((fields) => expect.objectContaining(fields)));
});
