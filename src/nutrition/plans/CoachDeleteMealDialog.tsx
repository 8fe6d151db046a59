import { useState } from "react";
import { View } from "react-native";
import type { MealRow } from "@/domain/nutrition/plan-form";
import { useI18n } from "@/i18n/provider";
import { AdminButton } from "@/ui/staff/AdminButton";
import { AdminModal } from "@/ui/staff/AdminModal";
import { Text } from "@/ui/Text";
import { AllDaysBox } from "./AllDaysBox";

export interface CoachDeleteMealDialogProps {
  open: boolean;
  meal: Pick<MealRow, "name" | "dayType">;
  /** How many foods go with it, from this day alone or from all days. */
  foodCount: (isAcrossWeek: boolean) => number;
  isPending: boolean;
  onClose: () => void;
  onConfirm: (isAcrossWeek: boolean) => void;
}

/** Asks before a meal is deleted. Use a new `key` for each opening. */
export function CoachDeleteMealDialog({
  open,
  meal,
  foodCount,
  isPending,
  onClose,
  onConfirm,
}: CoachDeleteMealDialogProps) {
  const { t } = useI18n();
  const [isChecked, setIsChecked] = useState(true);
  const isForEveryDay = meal.dayType === "everyday";
  const isAcrossWeek = isChecked || isForEveryDay;
  const footer = (
    <View className="flex-row">
      <AdminButton variant="ghost" disabled={isPending} onPress={onClose}>
        {t("no")}
      </AdminButton>
      <AdminButton variant="destructive" disabled={isPending} onPress={() => onConfirm(isAcrossWeek)}>
        {isPending ? t("loading") : t("delete")}
      </AdminButton>
    </View>
  );
  return (
    <AdminModal
      open={open}
      onClose={onClose}
      isSaving={isPending}
      title={t("coach.nutrition.editor.deleteMealTitle")}
      footer={footer}
    >
      <Text className="text-14">
        {t("coach.nutrition.editor.deleteMealBody", { meal: meal.name, count: foodCount(isAcrossWeek) })}
      </Text>
      <AllDaysBox
        label="coach.nutrition.editor.deleteFromAllDays"
        checked={isChecked}
        isForEveryDay={isForEveryDay}
        onChange={setIsChecked}
      />
    </AdminModal>
  );
}
