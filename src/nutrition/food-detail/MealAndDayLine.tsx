import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import type { DayKey } from "@/platform/today";
import { Select } from "@/ui/forms/Select";
import type { SelectOption } from "@/ui/forms/select-option";
import { Icon } from "@/ui/Icon";
import { Text } from "@/ui/Text";

export interface MealAndDayChoice {
  /** Shown where the meal can't be chosen. */
  mealLabel?: string | null;
  mealValue?: string | null;
  mealOptions?: readonly SelectOption<string>[] | null;
  onMealChange?: ((meal: string) => void) | null;
  dateValue?: DayKey | null;
  dateOptions?: readonly SelectOption<DayKey>[] | null;
  onDateChange?: ((day: DayKey) => void) | null;
}

interface InlinePickerProps {
  label: string;
  value?: string | null;
  options?: readonly SelectOption<string>[] | null;
  onChange?: ((value: string) => void) | null;
}

function InlinePicker({ label, value, options, onChange }: InlinePickerProps) {
  if (!options?.length || !onChange) return null;
  return (
    <Select
      value={value ?? ""}
      options={options}
      onChange={onChange}
      accessibilityLabel={label}
      showCaret={false}
      trailing={<Icon n="ph-caret-down" s={14} className="text-m-muted" />}
      className="min-h-36 shrink"
      textClassName="font-medium text-15 text-brand-text"
    />
  );
}

const canChoose = (options: unknown[] | readonly unknown[] | null | undefined, onChange: unknown): boolean =>
  Boolean(options?.length && onChange);

/** "Lunch · Today", each of which can be changed. */
export function MealAndDayLine(choice: MealAndDayChoice) {
  const { t } = useI18n();
  const { mealLabel, mealOptions, onMealChange, dateOptions, onDateChange } = choice;
  const choosesMeal = canChoose(mealOptions, onMealChange);
  const choosesDay = canChoose(dateOptions, onDateChange);
  return (
    <View className="max-w-full flex-row flex-wrap items-center justify-center gap-x-8">
      {choosesMeal ? (
        <InlinePicker
          label={t("app.foodDetail.meal")}
          value={choice.mealValue}
          options={mealOptions}
          onChange={onMealChange}
        />
      ) : mealLabel ? (
        <Text tone="secondary" numberOfLines={1} className="shrink text-15">
          {mealLabel}
        </Text>
      ) : null}
      {(choosesMeal || mealLabel) && choosesDay ? <Text tone="secondary">·</Text> : null}
      {choosesDay ? (
        <InlinePicker
          label={t("mobile.addFood.date")}
          value={choice.dateValue}
          options={dateOptions}
          onChange={onDateChange}
        />
      ) : null}
    </View>
  );
}
