import { Select } from "@/ui/forms/Select";
import type { SelectOption } from "@/ui/forms/select-option";
import { Icon } from "@/ui/Icon";

export interface MealPickerTitleProps {
  value?: string | null;
  options: readonly SelectOption<string>[];
  onChange: (value: string) => void;
  /** The menu's title. */
  title: string;
  /** The name of a value that isn't among the options. */
  labelFor?: (value: string) => string;
}

/** A sheet's title that is the meal which food goes to; a tap chooses another. */
export function MealPickerTitle({ value, options, onChange, title, labelFor }: MealPickerTitleProps) {
  const shown = (meal: string) =>
    options.find((option) => option.value === meal)?.label ?? (meal ? labelFor?.(meal) : undefined) ?? "";
  return (
    <Select
      value={value ?? ""}
      options={options}
      onChange={onChange}
      renderValue={shown}
      accessibilityLabel={title}
      showCaret={false}
      trailing={<Icon n="ph-caret-down" s={16} className="text-m-text" />}
      className="min-h-44 min-w-0 shrink justify-center"
      textClassName="font-bold text-18"
    />
  );
}
