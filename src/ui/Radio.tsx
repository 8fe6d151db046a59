import { View } from "react-native";
import { CheckableRow } from "./CheckableRow";
import { cn } from "./cn";

export interface RadioProps {
  checked?: boolean;
  /** Called with true: another radio turns this one off. */
  onChange?: (checked: true) => void;
  label?: string;
  hint?: string;
  disabled?: boolean;
  className?: string;
}

export function Radio({ checked, onChange, label, hint, disabled, className }: RadioProps) {
  const isChecked = Boolean(checked);
  return (
    <CheckableRow
      role="radio"
      checked={isChecked}
      label={label}
      hint={hint}
      disabled={disabled}
      className={className}
      onPress={() => onChange?.(true)}
    >
      <View
        className={cn(
          "h-20 w-20 items-center justify-center rounded-full border-2",
          isChecked ? "border-m-primary" : "border-m-muted",
        )}
      >
        {isChecked ? <View className="h-10 w-10 rounded-full bg-m-primary" /> : null}
      </View>
    </CheckableRow>
  );
}
