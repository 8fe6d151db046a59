import { useState } from "react";
import { View } from "react-native";
import { roundTo } from "@/domain/numbers";
import { amountInUnit, steppedAmount } from "@/domain/nutrition/amount-editing";
import {
  AMOUNT_UNITS,
  type AmountUnit,
  defaultAmountForFood,
  foodInGrams,
  formatAmountLabel,
  macroCalorieShares,
  presetsForUnit,
  referenceServingGrams,
  scaleFoodMacros,
} from "@/domain/nutrition/food-amounts";
import { valuesPerPieceText } from "@/domain/nutrition/food-detail";
import type { Food, Macros } from "@/domain/nutrition/records";
import { typedAmount } from "@/domain/nutrition/typed-amount";
import { localizedName } from "@/domain/replies";
import { useI18n } from "@/i18n/provider";
import { useBackKey } from "@/ui/back-key";
import { MacroSummaryCard } from "@/ui/charts/macros/MacroSummaryCard";
import { Chip } from "@/ui/forms/Chip";
import { AdminButton } from "@/ui/staff/AdminButton";
import { AdminModal } from "@/ui/staff/AdminModal";
import { Input } from "@/ui/staff/Input";
import { SectionLabel } from "@/ui/staff/SectionLabel";
import { Text } from "@/ui/Text";
import { ChipRow } from "../food-search/ChipRow";
import { BurnTiles } from "./BurnTiles";
import { StepButton } from "./StepButton";
import { UNIT_FULL_KEYS } from "./unit-names";

/** A food with its amount. Its values are those of `servingSize` grams, not of the amount. */
export type FoodAmountResult = Omit<Food, keyof Macros | "servingSize"> &
  Macros & { servingSize: number; quantity: number; unit: AmountUnit };

export interface CoachFoodAmountDrawerProps {
  open: boolean;
  food: Food | null;
  onBack: () => void;
  onConfirm: (result: FoodAmountResult) => void;
  onClose: () => void;
}

/** Asks how much of a food goes into a recipe. */
export function CoachFoodAmountDrawer({ open, food, ...rest }: CoachFoodAmountDrawerProps) {
  const [opening, setOpening] = useState({ open, food, count: 0 });
  // Keeps the food during the closing animation. Each opening starts with the food's default amount.
  if (open !== opening.open || (open && food?.id !== opening.food?.id))
    setOpening({ open, food: open ? food : opening.food, count: opening.count + (open ? 1 : 0) });
  return opening.food ? <AmountDrawer key={opening.count} open={open} food={opening.food} {...rest} /> : null;
}

function AmountDrawer({
  open,
  food,
  onBack,
  onConfirm,
  onClose,
}: CoachFoodAmountDrawerProps & { food: Food }) {
  const { t, locale } = useI18n();
  const [initial] = useState(() => defaultAmountForFood(food));
  const [amount, setAmount] = useState(initial.amount);
  const [unit, setUnit] = useState<AmountUnit>(initial.unit);
  useBackKey(open, () => {
    onBack();
    return true;
  });

  const value = typedAmount(amount, initial.amount);
  const { grams, scale: _scale, ...macros } = scaleFoodMacros(food, value, unit);
  const inUnit = (quantity: unknown, one: AmountUnit = unit) =>
    formatAmountLabel(quantity, one, t(UNIT_FULL_KEYS[one]));
  const step = (direction: 1 | -1) => () =>
    setAmount(String(Math.max(0, steppedAmount(value, unit, direction))));
  const selectUnit = (next: AmountUnit) => {
    if (next === unit) return;
    setUnit(next);
    setAmount(amountInUnit(value, unit, next, food));
  };

  return (
    <AdminModal
      open={open}
      onClose={onClose}
      title={t("coach.nutrition.setAmount")}
      footer={
        <View className="flex-row">
          <AdminButton onPress={onBack}>{t("coach.nutrition.back")}</AdminButton>
          <AdminButton
            variant="primary"
            disabled={!value}
            onPress={() => value && onConfirm({ ...food, ...foodInGrams(food), quantity: value, unit })}
          >
            {t("coach.nutrition.addWithAmount", { amount: inUnit(value) })}
          </AdminButton>
        </View>
      }
    >
      <View className="gap-2">
        <Text variant="h6">{localizedName(food.name, locale) || t("coach.nutrition.unnamedFood")}</Text>
        <Text variant="body-sm" tone="secondary">
          {valuesPerPieceText(food, t) ??
            t("coach.nutrition.valuesPer", { amount: inUnit(referenceServingGrams(food), "g") })}
        </Text>
      </View>
      <View className="gap-8">
        <View className="flex-row items-baseline justify-between gap-8">
          <SectionLabel>{t("coach.nutrition.unit")}</SectionLabel>
          <Text variant="caption" tone="secondary">
            {t("coach.nutrition.equalsGrams", { amount: inUnit(roundTo(grams, 1), "g") })}
          </Text>
        </View>
        <ChipRow>
          {AMOUNT_UNITS.map((one) => (
            <Chip
              key={one}
              size="small"
              label={t(UNIT_FULL_KEYS[one])}
              selected={one === unit}
              onPress={() => selectUnit(one)}
            />
          ))}
        </ChipRow>
      </View>
      <View className="gap-8">
        <SectionLabel>{t("coach.nutrition.amount")}</SectionLabel>
        <View className="flex-row items-center gap-12">
          <StepButton n="ph-minus" label={t("coach.nutrition.decreaseAmount")} onPress={step(-1)} />
          <Input
            value={amount}
            onChangeText={setAmount}
            inputMode="decimal"
            error={value === null}
            accessibilityLabel={t("coach.nutrition.amount")}
            endAdornment={t(UNIT_FULL_KEYS[unit])}
            className="min-w-0 flex-1"
            inputClassName="text-center text-20"
          />
          <StepButton n="ph-plus" label={t("coach.nutrition.increaseAmount")} onPress={step(1)} />
        </View>
        <ChipRow>
          {presetsForUnit(unit).map((preset) => (
            <Chip
              key={preset}
              size="small"
              label={inUnit(preset)}
              selected={preset === value}
              onPress={() => setAmount(String(preset))}
            />
          ))}
        </ChipRow>
      </View>
      <MacroSummaryCard
        title={t("coach.nutrition.nutrientsFor", { amount: inUnit(value) })}
        macros={macros}
        shares={macroCalorieShares(macros.carbs, macros.fat, macros.protein)}
      />
      <BurnTiles calories={macros.calories} />
    </AdminModal>
  );
}
