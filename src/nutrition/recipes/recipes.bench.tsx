import { useState } from "react";
import type { Recipe } from "@/domain/nutrition/records";
import { Button } from "@/ui/Button";
import { Case } from "@/ui/workbench/Case";
import { RecipeCard } from "./RecipeCard";
import { RecipeDetail } from "./RecipeDetail";
import { RecipesSheet } from "./RecipesSheet";

const STEW: Recipe = {
  id: "stew",
  title: "Chickpea stew with roasted peppers",
  description: "Better on the second day.",
  category: "dinner",
  difficulty: "easy",
  totalTime: 45,
  servings: 2,
  calories: 512.4,
  protein: "24",
  ingredients: [{ name: { en: "Chickpeas" }, quantity: 240, unit: "g" }, "Salt"],
  instructions: ["Roast the peppers.", { step: 2, text: "Let everything simmer for half an hour." }],
};

/** No control of the app opens the recipes, so they are opened here. */
export default function RecipesBench() {
  const [open, setOpen] = useState(false);
  return (
    <>
      <Case name="sheet">
        <Button variant="contained" onPress={() => setOpen(true)}>
          Recipes
        </Button>
        <RecipesSheet open={open} onClose={() => setOpen(false)} />
      </Case>
      <Case name="card">
        <RecipeCard recipe={STEW} onPress={() => undefined} />
      </Case>
      <Case name="detail">
        <RecipeDetail recipe={STEW} />
      </Case>
    </>
  );
}
