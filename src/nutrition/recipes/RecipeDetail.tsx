import { Fragment, type ReactNode } from "react";
import { View } from "react-native";
import { numberOrZero, roundTo } from "@/domain/numbers";
import type { Recipe } from "@/domain/nutrition/records";
import { asArray, localizedName } from "@/domain/replies";
import { useI18n } from "@/i18n/provider";
import { Chip } from "@/ui/forms/Chip";
import { Num } from "@/ui/Num";
import { Divider } from "@/ui/staff/Divider";
import { Text } from "@/ui/Text";
import { recipeFigure } from "./recipe-figure";

const FIGURES = [
  ["calories", "app.recipeSheet.kcal"],
  ["protein", "app.day.gramsUnit"],
  ["carbs", "app.day.gramsUnit"],
  ["fat", "app.day.gramsUnit"],
] as const;

function Figures({ recipe }: { recipe: Recipe }) {
  const { t } = useI18n();
  const known = FIGURES.flatMap(([key, unit]) => {
    const value = recipeFigure(recipe[key]);
    return value === null ? [] : [{ key, value, unit: t(unit) }];
  });
  if (known.length === 0) return null;
  return (
    <View className="flex-row gap-8">
      {known.map(({ key, value, unit }) => (
        <View key={key} className="min-w-0 flex-1 items-center rounded-12 bg-m-action px-4 py-10">
          <Num className="text-center font-semibold text-18">{value}</Num>
          <Text tone="secondary" numberOfLines={1} className="text-11">
            {`${unit} ${t(`app.recipeSheet.${key}`)}`}
          </Text>
        </View>
      ))}
    </View>
  );
}

function Section({ title, children }: { title: string; children: ReactNode }) {
  return (
    <View className="gap-8">
      <Text variant="h6" accessibilityRole="header">
        {title}
      </Text>
      {children}
    </View>
  );
}

/** One recipe: its figures, what goes into it, and how it is made. */
export function RecipeDetail({ recipe }: { recipe: Recipe }) {
  const { t, locale } = useI18n();
  const { title, description, totalTime, difficulty, cuisine } = recipe;
  const servings = numberOrZero(recipe.servings);
  const chips = [
    totalTime ? `${totalTime} ${t("app.recipeSheet.min")}` : null,
    servings > 0 ? t("app.recipeSheet.servings", { count: servings }) : null,
    difficulty,
    cuisine,
  ];
  const ingredients = asArray(recipe.ingredients).map((ingredient) => {
    if (typeof ingredient === "string") return { name: ingredient, amount: "" };
    const { amount, quantity, unit } = ingredient as typeof ingredient & { amount?: unknown };
    const written = amount || quantity;
    const size = typeof written === "number" ? roundTo(written, 2) : written;
    return {
      name: localizedName(ingredient.name, locale),
      amount: [size, unit].filter(Boolean).join(" "),
    };
  });
  const steps = asArray(recipe.instructions).map((step) =>
    typeof step === "string" ? step : String(step?.text || step?.step || ""),
  );
  return (
    <View className="gap-16">
      <View className="gap-4">
        <Text variant="h5" accessibilityRole="header">
          {title}
        </Text>
        {description ? <Text tone="secondary">{description}</Text> : null}
      </View>
      <View className="flex-row flex-wrap gap-6">
        {chips.map((label, index) =>
          // The index makes the key unique: cuisine and difficulty may be the same word.
          label ? (
            <Chip
              key={`${index} ${label}`}
              size="small"
              label={label}
              icon={index === 0 ? "ph-clock" : undefined}
            />
          ) : null,
        )}
      </View>
      <Figures recipe={recipe} />
      {ingredients.length > 0 ? (
        <Section title={t("app.recipeSheet.ingredients")}>
          {ingredients.map(({ name, amount }, index) => (
            <Fragment key={`${index} ${name}`}>
              <View className="flex-row justify-between gap-12">
                <Text className="min-w-0 flex-1 text-15">{name}</Text>
                <Num tone="secondary" className="text-13">
                  {amount}
                </Num>
              </View>
              <Divider />
            </Fragment>
          ))}
        </Section>
      ) : null}
      {steps.length > 0 ? (
        <Section title={t("app.recipeSheet.instructions")}>
          {steps.map((step, index) => (
            <Text key={`${index} ${step}`} className="text-15">{`${index + 1}. ${step}`}</Text>
          ))}
        </Section>
      ) : null}
    </View>
  );
}
