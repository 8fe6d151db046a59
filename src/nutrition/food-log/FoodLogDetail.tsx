import { useSafeAreaInsets } from "react-native-safe-area-context";
import type { Food } from "@/domain/nutrition/records";
import { rememberPickedFood } from "@/hooks/nutrition/device-foods";
import { SheetScroll } from "@/ui/sheet/SheetScroll";
import { FoodDetailBody, type FoodDetailResult } from "../food-detail/FoodDetailBody";
import type { FoodStepProps } from "./food-step";
import { useFoodLogFlow } from "./use-food-log-flow";
import { useGoalCelebration } from "./use-goal-celebration";
import { useLogDay } from "./use-log-day";

interface FoodLogDetailProps extends FoodStepProps {
  food: Food;
  /** With it both the meal and the day can be chosen. */
  onSlotChange?: (slot: string) => void;
}

/** One food, about to be logged: how much of it, to which meal and on which day. */
export function FoodLogDetail({ food, slot, onSlotChange, onDone }: FoodLogDetailProps) {
  const { bottom } = useSafeAreaInsets();
  const { defaultSlot, slotOptions, labelFor, logFood, logNutrition } = useFoodLogFlow({ slot });
  const celebrate = useGoalCelebration();
  const { day, days, pickDay } = useLogDay();
  // The meal may be one that today's plan doesn't have.
  const meals = [...new Set([...slotOptions, defaultSlot])];

  const log = async (result: FoodDetailResult) => {
    const isBegun = await logFood({
      food,
      ...result,
      mealTiming: defaultSlot,
      rememberPick: rememberPickedFood,
      logDateIso: day,
      celebrate,
    });
    if (isBegun) onDone();
  };
  return (
    <SheetScroll
      className="flex-1"
      showsVerticalScrollIndicator={false}
      contentContainerStyle={{ flexGrow: 1, paddingBottom: bottom + 16 }}
    >
      <FoodDetailBody
        key={food.id}
        food={food}
        destinationLabel={labelFor(defaultSlot)}
        saving={logNutrition.isPending}
        mealValue={defaultSlot}
        mealOptions={onSlotChange && meals.map((value) => ({ value, label: labelFor(value) }))}
        onMealChange={onSlotChange}
        dateValue={day}
        dateOptions={onSlotChange && days}
        onDateChange={pickDay}
        onSubmit={log}
      />
    </SheetScroll>
  );
}
