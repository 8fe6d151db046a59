import { View } from "react-native";
import { CheckableRow } from "./CheckableRow";
import { cn } from "./cn";
import { Icon } from "./Icon";

export interface CheckboxProps {
  checked?: boolean;
  /** Without it the box is display-only, inside something that is pressable as a whole. */
  onChange?: (checked: boolean) => void;
  label?: string;
  hint?: string;
  accessibilityLabel?: string;
  disabled?: boolean;
  round?: boolean;
  className?: string;
}

export function Checkbox({ checked, onChange, disabled, round = false, ...row }: CheckboxProps) {
  const isChecked = Boolean(checked);
  const box = (
    <View
      className={cn(
        "h-22 w-22 items-center justify-center border-2",
        round ? "rounded-full" : "rounded-check",
        isChecked ? "border-m-primary bg-m-primary" : "border-m-muted bg-transparent",
      )}
    >
      {isChecked ? <Icon n="ph-check" s={16} className="text-m-on-primary" /> : null}
    </View>
  );
  if (!onChange) return box;
  return (
    <CheckableRow
      {...row}
      role="checkbox"
      checked={isChecked}
      disabled={disabled}
      onPress={() => onChange(!isChecked)}
    >
      {box}
    </CheckableRow>
  );
}
