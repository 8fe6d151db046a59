import { View } from "react-native";
import { numberFormatFor } from "@/domain/formatters";
import type { MeasurementDay } from "@/domain/health/measurement-days";
import { BMI_CATEGORY_META } from "@/domain/nutrition/body-data";
import { estimateFor } from "@/domain/nutrition/body-estimate";
import { activeMealPlanFrom, knownTargetsForDay } from "@/domain/nutrition/day-targets";
import { unwrap } from "@/domain/replies";
import { useNutritionProfile } from "@/hooks/nutrition/nutrition";
import { useActivePlans } from "@/hooks/nutrition/plans";
import { useI18n } from "@/i18n/provider";
import { useToday } from "@/platform/today";
import { Chip } from "@/ui/forms/Chip";
import { Text } from "@/ui/Text";
import { TABULAR_NUMS } from "@/ui/tabular-nums";
import { MacroTile } from "./MacroTile";

const TILE = "min-w-0 flex-1 gap-4 rounded-12 bg-m-action p-12";

/** What is calculated from the client's data: body-mass index, body fat and the daily energy. */
export function ProgressBodySummary({ measurements = [] }: { measurements?: readonly MeasurementDay[] }) {
  const { t, locale } = useI18n();
  const profile = useNutritionProfile().data;
  const plan = activeMealPlanFrom(useActivePlans().data);
  const isoDate = useToday();
  const estimate = estimateFor(measurements, unwrap(profile));
  if (!estimate) return null;
  const { bmi, category, bodyFat, measuredBodyFat, tdee } = estimate;
  // The same target as that of the gauges on the other tabs.
  const target = knownTargetsForDay({ plan, profile, isoDate }) ?? {
    calories: estimate.targetCalories,
    protein: estimate.targetProteinG,
    carbs: estimate.targetCarbsG,
    fat: estimate.targetFatG,
  };
  const look = category && BMI_CATEGORY_META[category];
  const figures = numberFormatFor(locale, { decimals: 1 });
  const written = (value: number | null | undefined) =>
    typeof value === "number" ? figures.format(value) : "—";

  return (
    <View className="gap-8">
      <View className="flex-row gap-8">
        <View className={TILE}>
          <Text variant="caption" tone="secondary">
            {t("progress.weight.bmi")}
          </Text>
          <Text className="font-extrabold text-24 text-brand-text" style={TABULAR_NUMS}>
            {written(bmi)}
          </Text>
          {look ? <Chip size="small" color={look.color} label={t(look.key)} className="bg-surface" /> : null}
        </View>
        <View className={TILE}>
          <Text variant="caption" tone="secondary">
            {t("progress.weight.bodyFat")}
          </Text>
          <Text className="font-extrabold text-24" style={TABULAR_NUMS}>
            {bodyFat === null ? "—" : `${written(bodyFat)}%`}
          </Text>
          <Text variant="caption" tone="secondary">
            {t(measuredBodyFat ? "progress.bmi.measured" : "progress.bmi.estimated")}
          </Text>
        </View>
      </View>
      <View className="gap-4 rounded-12 bg-m-action p-12">
        <Text variant="caption" tone="secondary">
          {t("progress.bmi.calorieTitle")}
        </Text>
        <View className="flex-row items-baseline gap-4">
          <Text className="font-extrabold text-24" style={TABULAR_NUMS}>
            {written(target.calories)}
          </Text>
          <Text tone="secondary">{t("app.nutritionScreen.unitKcal")}</Text>
        </View>
        <Text variant="caption" tone="secondary">
          {t("progress.bmi.tdeeLine", { tdee: written(tdee) })}
        </Text>
      </View>
      <View className="flex-row gap-8">
        <MacroTile label={t("coach.nutrition.protein")} grams={target.protein} macro="protein" />
        <MacroTile label={t("coach.nutrition.carbs")} grams={target.carbs} macro="carbs" />
        <MacroTile label={t("coach.nutrition.fat")} grams={target.fat} macro="fat" />
      </View>
    </View>
  );
}
