import { View } from "react-native";
import type { scaledFoodMicros } from "@/domain/nutrition/food-detail";
import { macroSharesFromTotals } from "@/domain/nutrition/recipe-ingredients";
import type { Macros } from "@/domain/nutrition/records";
import { useI18n } from "@/i18n/provider";
import { Card } from "@/ui/Card";
import { MacroLineCard } from "@/ui/charts/macros/MacroLineCard";
import { Num } from "@/ui/Num";
import { Divider } from "@/ui/staff/Divider";
import { Text } from "@/ui/Text";

export interface NutritionSummaryProps {
  /** The values of the chosen amount. */
  scaled: Macros;
  micros?: ReturnType<typeof scaledFoodMicros>;
}

export function NutritionSummary({ scaled, micros = [] }: NutritionSummaryProps) {
  const { t } = useI18n();
  return (
    <Card className="gap-16 p-16">
      <MacroLineCard macros={scaled} shares={macroSharesFromTotals(scaled)} />
      {micros.length > 0 ? (
        <>
          <Divider />
          <View className="flex-row gap-8">
            {micros.map(({ key, labelKey, unit, value }) => (
              <View key={key} className="min-w-0 flex-1 items-center">
                <Num numberOfLines={1} adjustsFontSizeToFit className="text-center font-semibold text-16">
                  {`${value} ${t(`coach.nutrition.units.${unit}`)}`}
                </Num>
                <Text variant="caption" tone="secondary" numberOfLines={1}>
                  {t(labelKey)}
                </Text>
              </View>
            ))}
          </View>
        </>
      ) : null}
    </Card>
  );
}
