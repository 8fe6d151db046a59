import { useState } from "react";
import { View } from "react-native";
import type { MealRow } from "@/domain/nutrition/plan-form";
import { MEAL_TYPE_IDS } from "@/domain/nutrition/plan-view";
import { useI18n } from "@/i18n/provider";
import { Chip } from "@/ui/forms/Chip";
import { AdminButton } from "@/ui/staff/AdminButton";
import { AdminModal } from "@/ui/staff/AdminModal";
import { Field, Label } from "@/ui/staff/Field";
import { Input } from "@/ui/staff/Input";
import { AllDaysBox } from "./AllDaysBox";

export interface CoachMealNameDialogProps {
  open: boolean;
  mode: "create" | "rename";
  /** The meal to rename. */
  meal?: Pick<MealRow, "name" | "dayType"> | null;
  isPending: boolean;
  onClose: () => void;
  onSave: (choice: { name: string; isAcrossWeek: boolean }) => void;
}

const LONGEST_NAME = 60;

/** Names a meal. Use a new `key` for each opening. */
export function CoachMealNameDialog({
  open,
  mode,
  meal,
  isPending,
  onClose,
  onSave,
}: CoachMealNameDialogProps) {
  const { t } = useI18n();
  const [text, setText] = useState(meal?.name ?? "");
  const [isAcrossWeek, setIsAcrossWeek] = useState(true);
  const isForEveryDay = meal?.dayType === "everyday";
  const name = text.trim();
  const footer = (
    <View className="flex-row">
      <AdminButton variant="ghost" disabled={isPending} onPress={onClose}>
        {t("cancel")}
      </AdminButton>
      <AdminButton
        variant="primary"
        disabled={!name || isPending}
        onPress={() => onSave({ name, isAcrossWeek: isAcrossWeek || isForEveryDay })}
      >
        {isPending ? t("loading") : t("save")}
      </AdminButton>
    </View>
  );
  return (
    <AdminModal
      open={open}
      onClose={onClose}
      isSaving={isPending}
      title={t(`coach.nutrition.editor.${mode === "create" ? "addMeal" : "renameMeal"}`)}
      footer={footer}
    >
      <Field>
        <Label>{t("coach.nutrition.editor.mealName")}</Label>
        <Input
          autoFocus
          value={text}
          onChangeText={setText}
          maxLength={LONGEST_NAME}
          placeholder={t("coach.nutrition.editor.mealNamePlaceholder")}
        />
      </Field>
      <View className="flex-row flex-wrap gap-8">
        {MEAL_TYPE_IDS.map((id) => {
          const label = t(`coach.nutrition.editor.mealTypes.${id}`);
          return (
            <Chip
              key={id}
              size="small"
              label={label}
              selected={label === name}
              onPress={() => setText(label)}
            />
          );
        })}
      </View>
      <AllDaysBox
        label="coach.nutrition.editor.applyToAllDays"
        checked={isAcrossWeek}
        isForEveryDay={isForEveryDay}
        onChange={setIsAcrossWeek}
      />
    </AdminModal>
  );
}
