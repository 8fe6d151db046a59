import { View } from "react-native";
import { GENDER_LABEL_KEY } from "@/domain/nutrition/body-data";
import {
  ACTIVITY_OPTIONS,
  type CalculatorForm,
  GENDER_OPTIONS,
  GOAL_OPTIONS,
  type TargetPreview,
} from "@/domain/nutrition/calculator-form";
import { useI18n } from "@/i18n/provider";
import { SelectField } from "@/ui/forms/SelectField";
import { groupedNumber } from "@/ui/grouped-number";
import { useSpokenFigures } from "@/ui/spoken-figures";
import { AdminFieldGrid } from "@/ui/staff/AdminFieldGrid";
import { Text } from "@/ui/Text";
import { TextField, type TextFieldProps } from "@/ui/TextField";

type Field = keyof CalculatorForm;

export interface NutritionBmiFormProps {
  form: CalculatorForm;
  onChange?: (field: Field, value: string) => void;
  preview: Pick<TargetPreview, "bmi" | "kcal" | "protein" | "slots">;
}

const UNKNOWN = "—";

function PreviewTile({ label, value }: { label: string; value: string }) {
  const say = useSpokenFigures();
  return (
    <View className="items-center gap-4 rounded-12 border border-border px-8 py-10">
      <Text
        tone="secondary"
        numberOfLines={1}
        className="font-semibold text-12 uppercase"
        style={{ letterSpacing: 0.8 }}
      >
        {label}
      </Text>
      <Text className="font-semibold text-14" accessibilityLabel={say(value)}>
        {value}
      </Text>
    </View>
  );
}

/** The inputs from which a plan's targets are calculated, and the result. */
export function NutritionBmiForm({ form, onChange, preview }: NutritionBmiFormProps) {
  const { t } = useI18n();
  const number = (field: Field, texts: Pick<TextFieldProps, "label" | "placeholder" | "decimal">) => (
    <TextField
      key={field}
      numeric
      size="small"
      value={form[field]}
      onChangeText={(text) => onChange?.(field, text)}
      {...texts}
    />
  );
  const choice = (field: Field, label: string, options: readonly { value: string; label: string }[]) => (
    <SelectField
      key={field}
      size="small"
      label={label}
      value={form[field]}
      options={options}
      onChange={(value) => onChange?.(field, value)}
    />
  );

  return (
    <View className="gap-16">
      <AdminFieldGrid pair>
        {number("weightKg", {
          label: t("coach.nutrition.weightKg"),
          placeholder: t("coach.nutrition.weightPlaceholder"),
        })}
        {number("heightCm", {
          label: t("coach.nutrition.heightCm"),
          placeholder: t("coach.nutrition.heightPlaceholder"),
        })}
        {number("ageYears", {
          label: t("coach.nutrition.age"),
          placeholder: t("coach.nutrition.agePlaceholder"),
          decimal: false,
        })}
        {choice(
          "gender",
          t("coach.nutrition.gender"),
          GENDER_OPTIONS.map((value) => ({ value, label: t(GENDER_LABEL_KEY[value]) })),
        )}
        {choice(
          "activityLevel",
          t("coach.nutrition.activityLabel"),
          ACTIVITY_OPTIONS.map((value) => ({ value, label: t(`coach.nutrition.activity.${value}`) })),
        )}
        {choice(
          "goal",
          t("coach.nutrition.goalLabel"),
          GOAL_OPTIONS.map((value) => ({ value, label: t(`coach.nutrition.goal.${value}`) })),
        )}
        {number("mealsPerDay", { label: t("coach.nutrition.mealsPerDay"), decimal: false })}
        {number("snacksPerDay", { label: t("coach.nutrition.snacksPerDay"), decimal: false })}
      </AdminFieldGrid>
      <AdminFieldGrid pair>
        <PreviewTile
          key="bmi"
          label={t("coach.nutrition.bmi")}
          value={preview.bmi === null ? UNKNOWN : String(preview.bmi)}
        />
        <PreviewTile
          key="kcal"
          label={t("coach.nutrition.kcal")}
          value={preview.kcal ? groupedNumber(preview.kcal) : UNKNOWN}
        />
        <PreviewTile
          key="protein"
          label={t("coach.nutrition.protein")}
          value={preview.protein ? `${preview.protein}g` : UNKNOWN}
        />
        <PreviewTile key="slots" label={t("coach.nutrition.slots")} value={String(preview.slots)} />
      </AdminFieldGrid>
    </View>
  );
}
