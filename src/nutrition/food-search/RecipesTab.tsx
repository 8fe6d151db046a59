import { ActivityIndicator } from "react-native";
import { numberOrZero, roundTo } from "@/domain/numbers";
import type { Recipe } from "@/domain/nutrition/records";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { ListGroup } from "@/ui/ListGroup";
import { LoadFailed } from "@/ui/LoadFailed";
import { useAppTheme } from "@/ui/theme/ThemeProvider";
import { EmptyLine } from "./EmptyLine";
import { FoodRowCard } from "./FoodRowCard";
import type { AddFoodSources } from "./use-add-food-sources";

export interface RecipeActions {
  /** The plus of a row; true when the recipe was added. */
  onAddRecipe: (recipe: Recipe) => boolean | Promise<boolean>;
  onOpenRecipe?: (recipe: Recipe) => void;
  onCreateRecipe?: () => void;
}

function RecipeRow({ recipe, onAddRecipe, onOpenRecipe }: RecipeActions & { recipe: Recipe }) {
  const { t } = useI18n();
  const name = recipe.title ?? "";
  const energy = `${roundTo(numberOrZero(recipe.calories))} ${t("foodSearch.kcal")}`;
  const details = `${energy} · ${t("recipes.servingsCount", { count: 1 })}`;
  return (
    <FoodRowCard
      title={name}
      subtitle={details}
      icon="ph-cooking-pot"
      rowLabel={t("mobile.addFood.openLabel", { name })}
      addLabel={t("mobile.addFood.addLabel", { name, details })}
      onPress={onOpenRecipe && (() => onOpenRecipe(recipe))}
      onAdd={() => onAddRecipe(recipe)}
    />
  );
}

/** The user's own recipes; a plus adds one serving. */
export function RecipesTab({ recipes, ...actions }: RecipeActions & Pick<AddFoodSources, "recipes">) {
  const { t } = useI18n();
  const { palette } = useAppTheme();
  const { items, query } = recipes;

  const list = () => {
    if (query.isPending) return <ActivityIndicator color={palette.primary} className="py-24" />;
    if (query.isError && !query.data)
      return <LoadFailed text={t("recipes.loadFailed")} onRetry={() => query.refetch()} />;
    if (items.length === 0) return <EmptyLine>{t("mobile.addFood.empty.recipes")}</EmptyLine>;
    return (
      <ListGroup dividerInset={60}>
        {items.map((recipe) => (
          <RecipeRow key={recipe.id} recipe={recipe} {...actions} />
        ))}
      </ListGroup>
    );
  };
  return (
    <>
      {actions.onCreateRecipe ? (
        <Button variant="outlined" startIcon="ph-plus" onPress={actions.onCreateRecipe}>
          {t("recipes.addRecipe")}
        </Button>
      ) : null}
      {list()}
    </>
  );
}
