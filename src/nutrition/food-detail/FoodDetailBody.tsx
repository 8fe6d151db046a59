import { useState } from "react";
import { View } from "react-native";
import type { AmountUnit } from "@/domain/nutrition/food-amounts";
import {
  type FoodDetailMode,
  foodDetailSubmit,
  foodDetailSubmitLabel,
  initialFoodAmount,
  scaledFoodMicros,
} from "@/domain/nutrition/food-detail";
import type { Food, LoggedFood, Macros } from "@/domain/nutrition/records";
import { typedAmount } from "@/domain/nutrition/typed-amount";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { lockedWhile } from "@/ui/locked-while";
import { SheetFooter } from "@/ui/sheet/SheetFooter";
import { FoodDetailHead } from "./FoodDetailHead";
import { FoodServingRows } from "./FoodServingRows";
import type { MealAndDayChoice } from "./MealAndDayLine";
import { NutritionSummary } from "./NutritionSummary";

/** What was chosen. `weight` and `grams` are the weight of the amount, whatever its unit. */
export interface FoodDetailResult {
  quantity: number;
  unit: string;
  macros: Macros & { weight: number; grams: number; unit: string };
}

export interface FoodDetailBodyProps extends Omit<MealAndDayChoice, "mealLabel"> {
  /** Use the food's id as `key`, so that another food resets the state. */
  food: Food | null | undefined;
  /** The logged or planned row whose amount is changed. */
  foodRow?: Pick<LoggedFood, "quantity" | "unit" | "calories"> | null;
  /** The units to choose from; all by default. */
  units?: readonly AmountUnit[];
  mode?: FoodDetailMode;
  /** The meal that the food goes to. */
  destinationLabel?: string | null;
  submitLabel?: string | null;
  saving?: boolean;
  onSubmit: (result: FoodDetailResult) => void;
  onRemove?: (() => void) | null;
}

/** A food with an amount to choose. It saves nothing itself, and scrolls with its sheet. */
export function FoodDetailBody({ food, ...rest }: FoodDetailBodyProps) {
  return food ? <FoodDetail food={food} {...rest} /> : null;
}

function FoodDetail({
  food,
  foodRow = null,
  units,
  mode = "add",
  destinationLabel = null,
  submitLabel = null,
  saving = false,
  onSubmit,
  onRemove,
  ...mealAndDay
}: FoodDetailBodyProps & { food: Food }) {
  const { t } = useI18n();
  const [initial] = useState(() => initialFoodAmount(food, foodRow));
  const [amount, setAmount] = useState(initial.amount);
  const [unit, setUnit] = useState(initial.unit);

  const value = typedAmount(amount, initial.amount);
  const { quantity, scaled, valid } = foodDetailSubmit(food, value, unit);
  const { grams, scale, calories, protein, carbs, fat } = scaled;
  const submit = () =>
    onSubmit({
      quantity,
      unit,
      macros: { calories, protein, carbs, fat, weight: grams, grams, unit },
    });

  return (
    <View {...lockedWhile(saving)} className="gap-16">
      <FoodDetailHead food={food} />
      <FoodServingRows
        food={food}
        amount={amount}
        value={value}
        onAmountChange={setAmount}
        unit={unit}
        units={units}
        onUnitChange={setUnit}
        mealLabel={destinationLabel}
        {...mealAndDay}
      />
      <NutritionSummary scaled={scaled} micros={scaledFoodMicros(food, scale)} />
      <SheetFooter>
        <View className="gap-8">
          <Button
            variant="contained"
            size="large"
            fullWidth
            className="rounded-full"
            disabled={saving || !valid}
            onPress={submit}
          >
            {saving ? t("loading") : submitLabel || foodDetailSubmitLabel(mode, destinationLabel, t)}
          </Button>
          {onRemove ? (
            <Button
              variant="outlined"
              color="error"
              size="large"
              fullWidth
              className="rounded-full"
              disabled={saving}
              onPress={() => onRemove()}
            >
              {t("app.foodDetail.remove")}
            </Button>
          ) : null}
        </View>
      </SheetFooter>
    </View>
  );
}
