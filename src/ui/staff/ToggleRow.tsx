import { View } from "react-native";
import { cn } from "../cn";
import { Pressable } from "../Pressable";
import { Switch } from "../Switch";
import { Text } from "../Text";
import type { ControlProps } from "../use-tap-guard";

export interface ToggleRowProps extends Pick<ControlProps, "isIrreversible"> {
  label: string;
  hint?: string;
  checked: boolean;
  onChange: (checked: boolean) => void;
  disabled?: boolean;
  isFirst?: boolean;
}

/** A setting that is on or off. The whole row is the control, and the switch in it is display-only. */
export function ToggleRow({
  label,
  hint,
  checked,
  onChange,
  disabled = false,
  isFirst = false,
  isIrreversible,
}: ToggleRowProps) {
  return (
    <Pressable
      feedback="none"
      isIrreversible={isIrreversible}
      accessibilityRole="switch"
      accessibilityLabel={label}
      accessibilityValue={{ text: hint }}
      accessibilityState={{ checked }}
      disabled={disabled}
      onPress={() => onChange(!checked)}
      className={cn("min-h-56 flex-row items-center gap-12", !isFirst && "border-m-divider border-t pt-12")}
    >
      <View className="min-w-0 flex-1 gap-2">
        <Text className="font-medium text-15">{label}</Text>
        {hint ? (
          <Text tone="secondary" className="text-13">
            {hint}
          </Text>
        ) : null}
      </View>
      <Switch checked={checked} disabled={disabled} />
    </Pressable>
  );
}
