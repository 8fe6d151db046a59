import { View } from "react-native";
import { cn } from "../cn";
import { Pressable } from "../Pressable";
import { Switch } from "../Switch";
import { Text } from "../Text";
import type { ControlProps } from "../use-meant-taps";

export interface ToggleRowProps extends Pick<ControlProps, "isFinal"> {
  label: string;
  hint?: string;
  checked: boolean;
  onChange: (checked: boolean) => void;
  disabled?: boolean;
  isFirst?: boolean;
}

/** A setting that is on or off. The whole row is the switch; the one in it only shows how it stands. */
export function ToggleRow({
  label,
  hint,
  checked,
  onChange,
  disabled = false,
  isFirst = false,
  isFinal,
}: ToggleRowProps) {
  return (
    <Pressable
      feedback="none"
      isFinal={isFinal}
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
