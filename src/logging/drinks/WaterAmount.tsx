import { View } from "react-native";
import { mlToLiters } from "@/domain/day/drinks";
import { WATER_GOAL_LITERS } from "@/domain/day/goals";
import { PLUS_SIGN } from "@/domain/formatters";
import { numberOrZero, roundTo } from "@/domain/numbers";
import { useI18n } from "@/i18n/provider";
import { AmountFigure } from "./AmountFigure";
import { AmountPresets } from "./AmountPresets";
import { HydrationCupsRow } from "./HydrationCupsRow";
import { HydrationDrop } from "./HydrationDrop";
import { StepButton } from "./StepButton";
import type { Amount } from "./use-amount";

const CUP_LITERS = 0.25;

/** The amount, with a preview of the day's total. */
export function WaterAmount({ amount, todayLiters }: { amount: Amount; todayLiters: number | null }) {
  const { t } = useI18n();
  const unit = t("app.dialog.logCount.units.ml");
  const goal = roundTo(WATER_GOAL_LITERS, 2);
  const levels = {
    todayLiters: numberOrZero(todayLiters),
    addedLiters: mlToLiters(amount.bounded),
    goalLiters: WATER_GOAL_LITERS,
  };
  const amountLabel = `${PLUS_SIGN}${Math.round(amount.shown)} ${unit}`;
  const percent = roundTo(((levels.todayLiters + levels.addedLiters) / WATER_GOAL_LITERS) * 100);

  return (
    <View className="items-center gap-16 self-stretch">
      <HydrationDrop
        {...levels}
        amountLabel={amountLabel}
        percentLabel={todayLiters === null ? "–" : `${percent}%`}
        goalLabel={`${goal} ${t("app.counts.water.unit")}`}
        goalCaption={t("app.dialog.logCount.dailyGoal")}
        accessibilityLabel={
          todayLiters === null ? amountLabel : t("app.dialog.logCount.dropSummary", { percent, goal })
        }
      />
      <View className="flex-row items-center justify-center gap-12">
        <StepButton amount={amount} direction={-1} />
        <AmountFigure amount={amount} unit={unit} />
        <StepButton amount={amount} direction={1} />
      </View>
      <HydrationCupsRow {...levels} cupLiters={CUP_LITERS} />
      <AmountPresets amount={amount} unit={unit} />
    </View>
  );
}
