import { useState } from "react";
import { View } from "react-native";
import { filterFields } from "@/domain/filter-fields";
import {
  type CreateFoodFormValues,
  canSubmitCreateFood,
  emptyCreateFoodForm,
  macroCalorieCheck,
  SERVING_UNITS,
  weighedPieceText,
} from "@/domain/nutrition/food-form";
import { typedAmount } from "@/domain/nutrition/typed-amount";
import { useI18n } from "@/i18n/provider";
import { Alert } from "@/ui/Alert";
import { Button } from "@/ui/Button";
import { useHasLargeFont } from "@/ui/font-scaling";
import { SelectField } from "@/ui/forms/SelectField";
import { useUnsaved } from "@/ui/leaving/leave-guard";
import { lockedWhile } from "@/ui/locked-while";
import { Text } from "@/ui/Text";
import { TextField, type TextFieldProps } from "@/ui/TextField";
import { VisibilityChoice } from "./VisibilityChoice";

interface CreateFoodFormProps {
  initialName?: string;
  saving?: boolean;
  submitLabel?: string;
  onSubmit: (values: CreateFoodFormValues) => void;
}

const NUMBERS = ["servingSize", "calories", "protein", "carbs", "fat"] as const;

/** Describes a new food by one serving of it. */
export function CreateFoodForm({ initialName, saving = false, submitLabel, onSubmit }: CreateFoodFormProps) {
  const { t } = useI18n();
  const [atFirst] = useState(() => emptyCreateFoodForm(initialName));
  const [values, setValues] = useState(atFirst);
  // A functional update: the unit menu reports its choice only after closing, when more may have been typed.
  const change = (changes: Partial<CreateFoodFormValues>) => setValues((old) => ({ ...old, ...changes }));
  // At most two in a row, since a third would cut off large digits.
  const width = useHasLargeFont() ? "min-w-[40%]" : "min-w-0";
  const isUnreadable = (field: (typeof NUMBERS)[number]) => typedAmount(values[field]) === null;
  const number = (field: (typeof NUMBERS)[number], label: string, unit?: string): TextFieldProps => ({
    numeric: true,
    size: "small",
    label,
    suffix: unit,
    value: values[field],
    onChangeText: (text) => change({ [field]: text }),
    error: isUnreadable(field),
    containerClassName: `${width} flex-1`,
  });
  const grams = t("coach.nutrition.units.g");
  const { mismatch, fromMacros, entered } = macroCalorieCheck(values);
  const perPiece = weighedPieceText(values, t);
  useUnsaved(
    Object.keys(
      filterFields(values, (field, value) => value !== atFirst[field as keyof CreateFoodFormValues]),
    ).length > 0,
    saving,
  );
  const canSubmit = canSubmitCreateFood(values) && !NUMBERS.some(isUnreadable);

  return (
    <View {...lockedWhile(saving)} className="gap-16">
      <TextField
        size="small"
        label={t("app.createFood.name")}
        value={values.name}
        onChangeText={(name) => change({ name })}
      />
      <TextField
        size="small"
        label={t("app.createFood.brand")}
        value={values.brandName}
        onChangeText={(brandName) => change({ brandName })}
      />
      <View className="flex-row gap-12">
        <TextField {...number("servingSize", t("app.createFood.servingSize"))} />
        <SelectField
          size="small"
          label={t("app.createFood.servingUnit")}
          value={values.servingUnit}
          onChange={(servingUnit) => change({ servingUnit })}
          options={SERVING_UNITS.map((unit) => ({ value: unit, label: t(`app.createFood.unit.${unit}`) }))}
          className="min-w-0 flex-1"
        />
      </View>
      <View className="gap-6">
        <TextField {...number("calories", t("app.searchSheet.calories"), t("coach.nutrition.kcal"))} />
        {perPiece ? (
          <Text variant="caption" tone="secondary">
            {perPiece}
          </Text>
        ) : null}
      </View>
      <View className="flex-row flex-wrap gap-12">
        <TextField {...number("protein", t("app.searchSheet.protein"), grams)} />
        <TextField {...number("carbs", t("app.searchSheet.carbs"), grams)} />
        <TextField {...number("fat", t("app.searchSheet.fat"), grams)} />
      </View>
      {mismatch ? (
        <Alert severity="warning">{t("app.createFood.macroMismatch", { fromMacros, entered })}</Alert>
      ) : null}
      <VisibilityChoice value={values.visibility} onChange={(visibility) => change({ visibility })} />
      <Button
        variant="contained"
        fullWidth
        className="rounded-full"
        disabled={saving || !canSubmit}
        onPress={() => onSubmit(values)}
      >
        {saving ? t("loading") : (submitLabel ?? t("app.createFood.save"))}
      </Button>
    </View>
  );
}
