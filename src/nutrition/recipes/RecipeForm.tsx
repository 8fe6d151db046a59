import { View } from "react-native";
import { ingredientAmountText } from "@/domain/nutrition/recipe-form";
import { useI18n } from "@/i18n/provider";
import { MacroSummaryCard } from "@/ui/charts/macros/MacroSummaryCard";
import { Icon } from "@/ui/Icon";
import { Pressable } from "@/ui/Pressable";
import { RowName } from "@/ui/row-name";
import { AdminIconButton } from "@/ui/staff/AdminIconButton";
import { Field, Label } from "@/ui/staff/Field";
import { Input } from "@/ui/staff/Input";
import { SectionLabel } from "@/ui/staff/SectionLabel";
import { Text } from "@/ui/Text";
import type { useRecipeForm } from "./use-recipe-form";

interface RecipeFormProps {
  form: ReturnType<typeof useRecipeForm>;
  onAddIngredient: () => void;
}

/** Title, servings and ingredients of a recipe, and the values of one serving. */
export function RecipeForm({ form, onAddIngredient }: RecipeFormProps) {
  const { t } = useI18n();
  const { rows, macros, shares, error } = form;
  return (
    <>
      <View className="flex-row gap-12">
        <Field className="min-w-0 flex-1">
          <Label>{t("recipes.fTitle")}</Label>
          <Input
            value={form.title}
            onChangeText={form.setTitle}
            placeholder={t("recipes.titlePlaceholder")}
          />
        </Field>
        <Field className="w-96">
          <Label>{t("recipes.fServings")}</Label>
          <Input
            value={form.servings}
            onChangeText={form.setServings}
            inputMode="decimal"
            error={form.areServingsWrong}
          />
        </Field>
      </View>
      <View className="flex-row items-center justify-between gap-8">
        <SectionLabel>{t("recipes.ingredients")}</SectionLabel>
        <Pressable
          pressScale="button"
          hitSlop={8}
          accessibilityLabel={t("coach.nutrition.addIngredient")}
          onPress={onAddIngredient}
          className="min-h-32 flex-row items-center gap-6 rounded-full bg-m-primary/10 px-12"
        >
          <Icon n="ph-plus" s={14} className="text-brand-text" />
          <Text className="font-semibold text-13 text-brand-text">{t("mobile.coachMobile.add")}</Text>
        </Pressable>
      </View>
      <View>
        {rows.map((row) => {
          const amount = ingredientAmountText(row, t);
          return (
            <View key={row.localId} className="min-h-44 flex-row items-center gap-8">
              <View className="min-w-0 flex-1">
                <Text numberOfLines={1} className="font-medium text-15">
                  {row.name}
                </Text>
                {amount ? (
                  <Text variant="caption" tone="secondary">
                    {amount}
                  </Text>
                ) : null}
              </View>
              <RowName value={row.name}>
                <AdminIconButton
                  icon="ph-trash"
                  label={t("deleteLabel")}
                  variant="ghost"
                  tone="danger"
                  onPress={() => form.remove(row.localId)}
                />
              </RowName>
            </View>
          );
        })}
      </View>
      {rows.length > 0 ? (
        <MacroSummaryCard
          title={t("coach.nutrition.nutritionalInfo")}
          trailing={t("coach.nutrition.oneServing")}
          macros={macros}
          shares={shares}
        />
      ) : null}
      {error ? (
        <Text accessibilityRole="alert" className="text-14 text-m-error">
          {error}
        </Text>
      ) : null}
    </>
  );
}
