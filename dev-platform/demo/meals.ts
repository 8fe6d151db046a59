import { scaleFoodMacros } from "@/domain/nutrition/food-amounts";
import type { StoredMeal } from "../days";
import { foodsOf } from "../foods";
import type { Store } from "../store";
import { doneBefore } from "./calendar";

// What people here eat: slot, name, then foods with their grams.
export const MEALS: readonly (readonly [
  slot: string,
  hour: number,
  name: string,
  foods: Record<string, number>,
])[] = [
  [
    "breakfast",
    8,
    "Porridge with berries",
    { "food-rolled-oats": 60, "food-milk": 200, "food-blueberries": 80 },
  ],
  ["breakfast", 8, "Quark and banana", { "food-low-fat-quark": 250, "food-banana": 120, "food-honey": 10 }],
  [
    "lunch",
    13,
    "Chicken with rice",
    { "food-chicken-breast": 160, "food-white-rice-cooked": 200, "food-broccoli": 150 },
  ],
  ["lunch", 13, "Lentil soup and flatbread", { "food-lentil-soup": 350, "food-flatbread": 80 }],
  [
    "dinner",
    19,
    "Salmon with potatoes",
    { "food-salmon": 150, "food-potatoes-boiled": 250, "food-mixed-salad": 120 },
  ],
  [
    "dinner",
    19,
    "Pasta with beef",
    { "food-pasta-cooked": 220, "food-beef-mince-lean": 120, "food-tomato": 100 },
  ],
  ["snack", 16, "Apple and almonds", { "food-apple": 180, "food-almonds": 25 }],
];

export type DemoMeal = (typeof MEALS)[number];

/** The same for building muscle. */
export const BIG_MEALS: readonly DemoMeal[] = [
  [
    "breakfast",
    8,
    "Porridge with berries",
    {
      "food-rolled-oats": 100,
      "food-milk": 300,
      "food-blueberries": 100,
      "food-whey-protein-powder": 30,
    },
  ],
  [
    "breakfast",
    8,
    "Muesli with quark",
    { "food-muesli": 90, "food-low-fat-quark": 300, "food-banana": 120, "food-walnuts": 15 },
  ],
  [
    "lunch",
    13,
    "Chicken with rice",
    {
      "food-chicken-breast": 200,
      "food-white-rice-cooked": 300,
      "food-broccoli": 200,
      "food-olive-oil": 15,
    },
  ],
  [
    "lunch",
    13,
    "Turkey in flatbread",
    { "food-turkey-breast": 180, "food-flatbread": 160, "food-avocado": 100, "food-mixed-salad": 150 },
  ],
  [
    "dinner",
    19,
    "Salmon with potatoes",
    { "food-salmon": 200, "food-potatoes-boiled": 400, "food-mixed-salad": 200, "food-olive-oil": 15 },
  ],
  [
    "dinner",
    19,
    "Pasta with beef",
    { "food-pasta-cooked": 350, "food-beef-mince-lean": 180, "food-tomato-sauce": 150, "food-gouda": 20 },
  ],
];

export const mealNamed = (name: string) => MEALS.find((meal) => meal[2] === name) as DemoMeal;

/** A meal as somebody logged it that day. */
export function mealOf(
  store: Store,
  userId: string,
  before: number,
  [slot, hour, name, amounts]: DemoMeal,
  minute = 0,
): StoredMeal {
  const loggedAt = doneBefore(before, hour, minute);
  return {
    id: `meal-${userId}-${before}-${slot}`,
    mealTiming: slot,
    notes: name,
    status: "approved",
    loggedAt,
    createdAt: loggedAt,
    foods: Object.entries(amounts).map(([foodId, quantity], index) => {
      const food = foodsOf(store).get(foodId) ?? null;
      const { calories, protein, carbs, fat } = scaleFoodMacros(food, quantity, "g");
      const id = `${userId}-${before}-${slot}-${index}`;
      return { id, foodId, food, quantity, unit: "g", calories, protein, carbs, fat };
    }),
  };
}
