import { useState } from "react";
import { View } from "react-native";
import type { Recipe } from "@/domain/nutrition/records";
import { listNamed } from "@/domain/replies";
import { useRecipes } from "@/hooks/nutrition/library";
import { useI18n } from "@/i18n/provider";
import { Icon } from "@/ui/Icon";
import { LoadFailed } from "@/ui/LoadFailed";
import { Sheet } from "@/ui/sheet/Sheet";
import { SheetHead } from "@/ui/sheet/SheetHead";
import { Text } from "@/ui/Text";
import { TextField } from "@/ui/TextField";
import { RecipeCard } from "./RecipeCard";
import { RecipeDetail } from "./RecipeDetail";

const FOUND = 24;
const AT_FIRST = 12;

function RecipeList({
  open,
  text,
  onChoose,
}: {
  open: boolean;
  text: string;
  onChoose: (recipe: Recipe) => void;
}) {
  const { t } = useI18n();
  const q = text.trim();
  const { data, isError, refetch } = useRecipes(q ? { q, limit: FOUND } : { limit: AT_FIRST }, {
    enabled: open,
  });
  if (data === undefined && isError)
    return <LoadFailed text={t("recipes.loadFailed")} onRetry={() => refetch()} />;
  if (data === undefined) return <Text tone="secondary">{t("app.recipeSheet.loading")}</Text>;
  const recipes = listNamed(data, "recipes");
  if (recipes.length === 0) return <Text tone="secondary">{t("app.recipeSheet.empty")}</Text>;
  return (
    <View className="flex-row flex-wrap justify-between gap-y-10">
      {recipes.map((recipe) => (
        <RecipeCard key={recipe.id || recipe.title} recipe={recipe} onPress={() => onChoose(recipe)} />
      ))}
    </View>
  );
}

/** The library's recipes, to be searched and read. */
export function RecipesSheet({ open, onClose }: { open: boolean; onClose: () => void }) {
  const { t } = useI18n();
  const [text, setText] = useState("");
  const [chosen, setChosen] = useState<Recipe | null>(null);
  const close = () => {
    setChosen(null);
    setText("");
    onClose();
  };
  return (
    <Sheet open={open} onClose={close} tall>
      <SheetHead
        title={t("app.recipeSheet.title")}
        onBack={chosen ? () => setChosen(null) : undefined}
        onClose={close}
      />
      {chosen ? (
        <RecipeDetail recipe={chosen} />
      ) : (
        <View className="gap-16">
          <TextField
            size="small"
            value={text}
            onChangeText={setText}
            placeholder={t("app.recipeSheet.placeholder")}
            startAdornment={<Icon n="ph-magnifying-glass" s={18} className="text-m-muted" />}
            returnKeyType="search"
          />
          <RecipeList open={open} text={text} onChoose={setChosen} />
        </View>
      )}
    </Sheet>
  );
}
