import { View } from "react-native";
import type { MealSlotOption } from "@/domain/nutrition/food-log";
import { cn } from "@/ui/cn";
import { Chip } from "@/ui/forms/Chip";

interface MealSlotChipsProps {
  mealSlots: readonly MealSlotOption[];
  chosen: MealSlotOption | null;
  disabled: boolean;
  onChoose: (slot: MealSlotOption) => void;
}

/** Chooses the meal of today's plan to which the foods are logged. */
export const MealSlotChips = ({ mealSlots, chosen, disabled, onChoose }: MealSlotChipsProps) => (
  <View
    pointerEvents={disabled ? "none" : "auto"}
    className={cn("flex-row flex-wrap gap-x-8 gap-y-12", disabled && "opacity-60")}
  >
    {mealSlots.map((slot) => (
      <Chip
        key={slot.id ?? slot.mealKey}
        label={slot.label}
        isTinted={slot === chosen}
        onPress={() => onChoose(slot)}
      />
    ))}
  </View>
);
