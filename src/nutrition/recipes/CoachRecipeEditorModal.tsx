import { useState } from "react";
import { View } from "react-native";
import type { Food, Recipe } from "@/domain/nutrition/records";
import { useFoodSearch } from "@/hooks/nutrition/food-search";
import { useI18n } from "@/i18n/provider";
import { AdminButton } from "@/ui/staff/AdminButton";
import { AdminModal } from "@/ui/staff/AdminModal";
import { CoachFoodAmountDrawer, type FoodAmountResult } from "../food-detail/CoachFoodAmountDrawer";
import { FoodSearchPanel } from "../food-search/FoodSearchPanel";
import { RecipeForm } from "./RecipeForm";
import { useRecipeForm } from "./use-recipe-form";

const FOODS_AT_ONCE = 40;

export interface CoachRecipeEditorModalProps {
  open: boolean;
  /** The recipe to change; without one a new one is made. */
  recipe?: Recipe | null;
  onClose: () => void;
}

/** Creates or changes one of the user's recipes. The ingredient search and the amount open above it. */
export function CoachRecipeEditorModal({ open, recipe, onClose }: CoachRecipeEditorModalProps) {
  const [opening, setOpening] = useState({ open, recipe, count: 0 });
  // Keeps the recipe during the closing animation. Each opening starts from the stored recipe.
  if (open !== opening.open || (open && recipe?.id !== opening.recipe?.id))
    setOpening({ open, recipe: open ? recipe : opening.recipe, count: opening.count + (open ? 1 : 0) });
  return <RecipeEditor key={opening.count} open={open} recipe={opening.recipe} onClose={onClose} />;
}

function RecipeEditor({ open, recipe, onClose }: CoachRecipeEditorModalProps) {
  const { t } = useI18n();
  const form = useRecipeForm(recipe, onClose);
  const [isPicking, setIsPicking] = useState(false);
  const [chosen, setChosen] = useState<Food | null>(null);
  const search = useFoodSearch({
    enabled: open && isPicking && !chosen,
    browseLimit: FOODS_AT_ONCE,
    searchLimit: FOODS_AT_ONCE,
  });

  const backToRecipe = () => {
    setChosen(null);
    setIsPicking(false);
    search.reset();
  };
  const add = (food: FoodAmountResult) => {
    form.add(food);
    backToRecipe();
  };

  return (
    <>
      <AdminModal
        open={open}
        onClose={onClose}
        isSaving={form.isSaving}
        isUnsaved={form.isChanged}
        title={t(recipe?.id ? "recipes.editRecipe" : "recipes.addRecipe")}
        footer={
          <View className="flex-row">
            <AdminButton onPress={onClose}>{t("cancel")}</AdminButton>
            <AdminButton
              variant="primary"
              disabled={form.isSaving || form.areServingsWrong}
              onPress={() => void form.save()}
            >
              {t(form.isSaving ? "loading" : "save")}
            </AdminButton>
          </View>
        }
      >
        <RecipeForm form={form} onAddIngredient={() => setIsPicking(true)} />
      </AdminModal>
      <AdminModal
        open={open && isPicking}
        onClose={backToRecipe}
        title={t("coach.nutrition.addIngredient")}
        footer={
          <AdminButton size="full" onPress={backToRecipe}>
            {t("coach.nutrition.back")}
          </AdminButton>
        }
      >
        <FoodSearchPanel
          foodSearch={search}
          onSelect={setChosen}
          addLabelKey="coach.nutrition.addIngredient"
          placeholderKey="recipes.searchFoodPlaceholder"
        />
      </AdminModal>
      <CoachFoodAmountDrawer
        open={open && chosen !== null}
        food={chosen}
        onBack={() => setChosen(null)}
        onConfirm={add}
        onClose={backToRecipe}
      />
    </>
  );
}
