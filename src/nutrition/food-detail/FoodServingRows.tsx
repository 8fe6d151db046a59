import { View } from "react-native";
import { amountInUnit, steppedAmount } from "@/domain/nutrition/amount-editing";
import { AMOUNT_UNITS, type AmountUnit, pieceLabelKey, stepForUnit } from "@/domain/nutrition/food-amounts";
import type { Food } from "@/domain/nutrition/records";
import { useI18n } from "@/i18n/provider";
import { Card } from "@/ui/Card";
import { Select } from "@/ui/forms/Select";
import { haptics } from "@/ui/haptics";
import { Icon } from "@/ui/Icon";
import { Divider } from "@/ui/staff/Divider";
import { AmountInput } from "./AmountInput";
import { type MealAndDayChoice, MealAndDayLine } from "./MealAndDayLine";
import { StepButton } from "./StepButton";
import { UNIT_FULL_KEYS } from "./unit-names";

export interface FoodServingRowsProps extends MealAndDayChoice {
  food: Food;
  /** As typed. */
  amount: string;
  /** The number in the text; null marks the field as invalid. */
  value: number | null;
  onAmountChange: (amount: string) => void;
  unit: AmountUnit;
  /** The units to choose from; all by default. */
  units?: readonly AmountUnit[];
  onUnitChange: (unit: AmountUnit) => void;
}

/** How much of a food, and for which meal of which day. */
export function FoodServingRows({
  food,
  amount,
  value,
  onAmountChange,
  unit,
  units = AMOUNT_UNITS,
  onUnitChange,
  ...mealAndDay
}: FoodServingRowsProps) {
  const { t } = useI18n();
  const step = stepForUnit(unit);
  const canStep = (direction: 1 | -1) => steppedAmount(value, unit, direction) >= step;
  const stepAmount = (direction: 1 | -1) => () => {
    if (!canStep(direction)) return;
    void haptics.selection();
    onAmountChange(String(steppedAmount(value, unit, direction)));
  };
  const selectUnit = (next: AmountUnit) => {
    if (next === unit) return;
    onUnitChange(next);
    onAmountChange(amountInUnit(value, unit, next, food));
  };
  const hasChoices = mealAndDay.mealOptions || mealAndDay.mealLabel || mealAndDay.dateOptions;

  return (
    <Card className="items-center gap-12 p-16">
      <View className="flex-row items-center justify-center gap-16 self-stretch">
        <StepButton n="ph-minus" label={`− ${step}`} disabled={!canStep(-1)} onPress={stepAmount(-1)} />
        <AmountInput value={amount} onChange={onAmountChange} hasError={value === null} />
        <StepButton n="ph-plus" label={`+ ${step}`} onPress={stepAmount(1)} />
      </View>
      <Select
        value={unit}
        options={units.map((one) => ({
          value: one,
          label: t(one === "pcs" ? `coach.nutrition.units.${pieceLabelKey(food)}` : UNIT_FULL_KEYS[one]),
        }))}
        onChange={selectUnit}
        accessibilityLabel={t("app.foodDetail.servingSize")}
        showCaret={false}
        trailing={<Icon n="ph-caret-down" s={14} className="text-m-muted" />}
        className="min-h-36 rounded-full bg-m-action px-16"
      />
      {hasChoices ? (
        <>
          <Divider />
          <MealAndDayLine {...mealAndDay} />
        </>
      ) : null}
    </Card>
  );
}
