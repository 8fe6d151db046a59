import { useState } from "react";
import { View } from "react-native";
import type { MeasurementDay } from "@/domain/health/measurement-days";
import { GENDER_LABEL_KEY } from "@/domain/nutrition/body-data";
import {
  ACTIVITY_OPTIONS,
  fieldText,
  GENDER_OPTIONS,
  GOAL_OPTIONS,
} from "@/domain/nutrition/calculator-form";
import { ALONG_WITH_WEIGHT } from "@/domain/nutrition/profile-values";
import { useUpsertNutritionProfile } from "@/hooks/nutrition/nutrition";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { ChoiceRow } from "@/ui/forms/ChoiceRow";
import { NumberField } from "@/ui/forms/NumberField";
import { useUnsaved } from "@/ui/leaving/leave-guard";
import { lockedWhile } from "@/ui/locked-while";
import { toast } from "@/ui/notices/toast";
import { Text } from "@/ui/Text";
import { useBodyCalculator } from "./use-body-calculator";

interface ProgressBmiSectionProps {
  measurements?: readonly MeasurementDay[];
  onSaved?: () => void;
}

const NUMBERS = [
  { field: "weightKg", label: "plans.weightKg" },
  { field: "heightCm", label: "progress.bmi.heightCm" },
  { field: "ageYears", label: "progress.bmi.ageYears" },
] as const;

/** The form for the values from which the daily target is calculated. Saving them changes the target. */
export function ProgressBmiSection({ measurements = [], onSaved }: ProgressBmiSectionProps) {
  const { t } = useI18n();
  const calculator = useBodyCalculator(measurements);
  const [isTypingBodyFat, setIsTypingBodyFat] = useState(false);
  const save = useUpsertNutritionProfile({
    onSuccess: () => toast.success(t("progress.bmi.saved")),
    tellFailure: "app.soloPlan.step1Error",
  });
  useUnsaved(calculator?.isChanged === true, save.isPending);
  if (!calculator) return <Text tone="secondary">{t("loading")}</Text>;

  const { form, estimate, change, isMarked, set } = calculator;
  const hasBodyFat = form.bodyFatPercent !== "";
  return (
    <View {...lockedWhile(save.isPending)} className="gap-16">
      <Text variant="body-sm" tone="secondary">
        {t("progress.bmi.hint")}
      </Text>
      <View className="flex-row items-end gap-8">
        {NUMBERS.map(({ field, label }) => (
          <NumberField
            key={field}
            label={t(label)}
            value={form[field]}
            invalid={isMarked(field)}
            onChange={(text) => set({ [field]: text })}
            className="min-w-0 flex-1"
          />
        ))}
      </View>
      <View className="flex-row items-end gap-12">
        <NumberField
          label={t("progress.weight.bodyFat")}
          placeholder="%"
          // An emptied field shows the estimate only once it is left, or typed digits would be appended to that.
          value={hasBodyFat || isTypingBodyFat ? form.bodyFatPercent : fieldText(estimate?.estimatedBodyFat)}
          invalid={isMarked("bodyFatPercent")}
          onChange={(bodyFatPercent) => {
            setIsTypingBodyFat(true);
            set({ bodyFatPercent });
          }}
          onBlur={() => setIsTypingBodyFat(false)}
          className="min-w-0 flex-1"
        />
        <Text variant="caption" tone="secondary" className="flex-2 pb-8">
          {t(hasBodyFat ? "progress.bmi.bodyFatMeasuredHint" : "progress.bmi.bodyFatAutoHint")}
        </Text>
      </View>
      <ChoiceRow
        label={t("coach.nutrition.gender")}
        options={GENDER_OPTIONS}
        value={form.gender}
        onChange={(gender) => set({ gender })}
        labelFor={(option) => t(GENDER_LABEL_KEY[option])}
      />
      <ChoiceRow
        label={t("coach.nutrition.activityLabel")}
        options={ACTIVITY_OPTIONS}
        value={form.activityLevel}
        onChange={(activityLevel) => set({ activityLevel })}
        labelFor={(option) => t(`coach.nutrition.activity.${option}`)}
      />
      <ChoiceRow
        label={t("coach.nutrition.goalLabel")}
        options={GOAL_OPTIONS}
        value={form.goal}
        onChange={(goal) => set({ goal })}
        labelFor={(option) => t(`coach.nutrition.goal.${option}`)}
      />
      {estimate ? null : (
        <Text variant="body-sm" tone="secondary">
          {t("progress.bmi.incomplete")}
        </Text>
      )}
      <Button
        variant="contained"
        fullWidth
        startIcon="ph-check"
        disabled={!estimate || save.isPending}
        onPress={() => save.mutate({ change, along: ALONG_WITH_WEIGHT }, { onSuccess: onSaved })}
      >
        {t(save.isPending ? "loading" : "progress.bmi.save")}
      </Button>
    </View>
  );
}
