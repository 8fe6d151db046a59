import { useState } from "react";
import { failureText } from "@/data/device/failure-text";
import { editedRecipe, recipePayload, servingMacros, unlistedMacros } from "@/domain/nutrition/recipe-form";
import {
  emptyRecipeIngredient,
  type IngredientRow,
  macroSharesFromTotals,
  recipeJsonToIngredients,
} from "@/domain/nutrition/recipe-ingredients";
import type { Recipe } from "@/domain/nutrition/records";
import { typedAmount } from "@/domain/nutrition/typed-amount";
import { localizedName } from "@/domain/replies";
import { useCreateRecipe, useUpdateRecipe } from "@/hooks/nutrition/library";
import { useI18n } from "@/i18n/provider";
import { toast } from "@/ui/notices/toast";
import type { FoodAmountResult } from "../food-detail/CoachFoodAmountDrawer";

function openedForm(recipe: Recipe | null | undefined) {
  const rows = recipeJsonToIngredients(recipe?.ingredients);
  return { rows, unlisted: unlistedMacros(recipe, rows), servings: String(Number(recipe?.servings) || 1) };
}

/** A recipe while it is edited. */
export function useRecipeForm(recipe: Recipe | null | undefined, onSaved: () => void) {
  const { t, locale } = useI18n();
  const [opened] = useState(() => openedForm(recipe));
  const [title, setTitle] = useState(recipe?.title ?? "");
  const [servings, setServings] = useState(opened.servings);
  const [rows, setRows] = useState<readonly IngredientRow[]>(opened.rows);
  const [error, setError] = useState("");
  const create = useCreateRecipe();
  const update = useUpdateRecipe();

  const servingCount = typedAmount(servings, opened.servings);
  const macros = servingMacros(rows, opened.unlisted, servingCount);

  const add = ({ id, name, quantity, unit, calories, protein, carbs, fat, servingSize }: FoodAmountResult) =>
    setRows([
      ...rows,
      emptyRecipeIngredient({
        foodId: id,
        name: localizedName(name, locale),
        quantity,
        unit,
        calories,
        protein,
        carbs,
        fat,
        servingSize,
      }),
    ]);

  const save = async () => {
    const payload = recipePayload({ title, servings: servingCount ?? 0, rows, unlisted: opened.unlisted });
    if (!payload.title) return setError(t("recipes.errTitleReq"));
    if (payload.ingredients.length === 0) return setError(t("recipes.errIngredientReq"));
    setError("");
    const instructions = [{ step: 1, text: t("coach.nutrition.recipeDefaultInstruction") }];
    try {
      if (recipe?.id) {
        const before = { title: recipe.title ?? "", servings: Number(opened.servings), rows: opened.rows };
        const edited = { title, servings: servingCount ?? 0, rows };
        await update.mutateAsync({
          listed: recipe,
          edit: (stored) => editedRecipe(stored, before, edited),
        });
      } else await create.mutateAsync({ ...payload, instructions, isPrivate: true });
      onSaved();
    } catch (failure) {
      // A toast, since the form may be closed by now.
      toast.error(failureText(failure, t("coach.nutrition.saveError")));
    }
  };

  return {
    title,
    setTitle,
    servings,
    setServings,
    areServingsWrong: servingCount === null,
    rows,
    add,
    remove: (localId: string) => setRows(rows.filter((row) => row.localId !== localId)),
    isChanged: title !== (recipe?.title ?? "") || servings !== opened.servings || rows !== opened.rows,
    macros,
    shares: macroSharesFromTotals(macros),
    error,
    save,
    isSaving: create.isPending || update.isPending,
  };
}
