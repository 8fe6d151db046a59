import { numberOrZero, roundTo } from "@/domain/numbers";
import { macroSharesFromTotals } from "@/domain/nutrition/recipe-ingredients";
import type { Macros } from "@/domain/nutrition/records";
import { useI18n } from "@/i18n/provider";
import { MacroSummaryCard } from "@/ui/charts/macros/MacroSummaryCard";
import { groupedNumber } from "@/ui/grouped-number";

interface CoachNutritionWeeklySummaryProps {
  logged: Macros;
  targets: Macros;
}

/** The calories and macros of a week of planned meals, with their target. */
export function CoachNutritionWeeklySummary({ logged, targets }: CoachNutritionWeeklySummaryProps) {
  const { t } = useI18n();
  const target = roundTo(numberOrZero(targets.calories));
  return (
    <MacroSummaryCard
      title={t("coach.nutrition.weekTotal")}
      trailing={target > 0 ? `/ ${groupedNumber(target)} ${t("coach.nutrition.kcal")}` : undefined}
      macros={logged}
      shares={macroSharesFromTotals(logged)}
    />
  );
}
