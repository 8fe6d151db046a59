import { useI18n } from "@/i18n/provider";
import { MealPickerTitle } from "./MealPickerTitle";
import { useMealSlots } from "./use-meal-slots";

export interface MealSlotTitleProps {
  slotKey?: string | null;
  onSlotChange: (slot: string) => void;
  enabled?: boolean;
}

/** The title of the steps that log food: the meal they log to. */
export function MealSlotTitle({ slotKey, onSlotChange, enabled = true }: MealSlotTitleProps) {
  const { t } = useI18n();
  const { defaultSlot, slotOptions, labelFor } = useMealSlots({ enabled, slot: slotKey });
  return (
    <MealPickerTitle
      value={slotKey || defaultSlot}
      options={slotOptions.map((value) => ({ value, label: labelFor(value) }))}
      onChange={onSlotChange}
      title={t("mobile.foodLog.changeMeal")}
      labelFor={labelFor}
    />
  );
}
