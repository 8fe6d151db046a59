import { View } from "react-native";
import { CheckableRow } from "./CheckableRow";
import { cn } from "./cn";
import { Icon } from "./Icon";

export interface CheckboxProps {
  checked?: boolean;
  onChange?: (checked: boolean) => void;
  label?: string;
  disabled?: boolean;
  round?: boolean;
  className?: string;
}

export function Checkbox({ checked, onChange, label, disabled, round = false, className }: CheckboxProps) {
  const isChecked = Boolean(checked);
  return (
    <CheckableRow
      role="checkbox"
      checked={isChecked}
      label={label}
      disabled={disabled}
      className={className}
      onPress={() => onChange?.(!isChecked)}
    >
      <View
        className={cn(
          "h-22 w-22 items-center justify-center border-2",
          round ? "rounded-full" : "rounded-check",
          isChecked ? "border-m-primary bg-m-primary" : "border-m-muted bg-transparent",
        )}
      >
        {isChecked ? <Icon n="ph-check" s={16} className="text-m-on-primary" /> : null}
      </View>
    </CheckableRow>
  );
}
