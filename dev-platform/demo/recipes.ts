import { recipesOf } from "../resources/recipes";
import type { Store } from "../store";

/** A recipe as people type it: the ingredients are words, and only the sums are known. */
export function fillOwnRecipe(store: Store, createdById: string): void {
  recipesOf(store).put({
    id: `recipe-${createdById}`,
    createdById,
    title: "Grandma's apple cake",
    description: "For the big tin.",
    category: "dessert",
    servings: 12,
    calories: 265,
    protein: 4.2,
    carbs: 38,
    fat: 10.5,
    ingredients: ["5 sour apples", { name: "Flour, 300 g" }, "150 g butter", "3 eggs", "120 g sugar"],
    instructions: [
      { step: 1, text: "Peel the apples and cut them into wedges." },
      { step: 2, text: "Beat butter and sugar, then stir in the eggs and the flour." },
      { step: 3, text: "Fill the tin, lay the apples on top and bake for 45 minutes at 180 °C." },
    ],
    isPrivate: false,
    status: "approved",
  });
}
