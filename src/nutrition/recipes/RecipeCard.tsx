import { View } from "react-native";
import type { Recipe } from "@/domain/nutrition/records";
import { useI18n } from "@/i18n/provider";
import { Card } from "@/ui/Card";
import { Chip } from "@/ui/forms/Chip";
import { Icon } from "@/ui/Icon";
import type { IconName } from "@/ui/icon-names";
import { spokenValue } from "@/ui/spoken-value";
import { Text } from "@/ui/Text";
import { recipeFigure } from "./recipe-figure";

const TWO_IN_A_ROW = { width: "48.5%" } as const;

function Fact({ icon, text }: { icon: IconName; text: string }) {
  return (
    <View className="flex-row items-center gap-4">
      <Icon n={icon} s={14} className="text-m-muted" />
      <Text tone="secondary" className="text-12">
        {text}
      </Text>
    </View>
  );
}

export function RecipeCard({ recipe, onPress }: { recipe: Recipe; onPress: () => void }) {
  const { t } = useI18n();
  const { title, category, difficulty, totalTime } = recipe;
  const calories = recipeFigure(recipe.calories);
  const time = totalTime ? `${totalTime} ${t("app.recipeSheet.min")}` : null;
  const energy = calories === null ? null : `${calories} ${t("app.recipeSheet.kcal")}`;
  return (
    <Card
      onPress={onPress}
      accessibilityLabel={title ?? undefined}
      accessibilityValue={spokenValue(category, difficulty, time, energy)}
      style={TWO_IN_A_ROW}
    >
      <View className="h-64 items-center justify-center bg-m-action">
        <Icon n="ph-cooking-pot" s={28} className="text-m-muted" />
      </View>
      <View className="flex-1 gap-8 p-12">
        <View className="flex-row flex-wrap gap-4">
          {category ? <Chip size="small" label={category} /> : null}
          {difficulty ? <Chip size="small" label={difficulty} /> : null}
        </View>
        <Text className="flex-1 font-semibold text-15">{title}</Text>
        <View className="flex-row flex-wrap gap-8">
          {time ? <Fact icon="ph-clock" text={time} /> : null}
          {energy ? <Fact icon="ph-flame" text={energy} /> : null}
        </View>
      </View>
    </Card>
  );
}
