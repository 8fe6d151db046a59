import { View } from "react-native";
import { Switch } from "./Switch";
import { Text } from "./Text";

export interface MoreToggleRowProps {
  label: string;
  description?: string;
  /** Whether the switch is on. */
  pressed?: boolean;
  disabled?: boolean;
  /** Passes no value: the caller toggles its own state. */
  onToggle: () => void;
}

/** A setting that is on or off. */
export function MoreToggleRow({
  label,
  description,
  pressed = false,
  disabled = false,
  onToggle,
}: MoreToggleRowProps) {
  return (
    <View className="w-full min-w-0 shrink flex-row items-center gap-12 py-8">
      <View className="min-w-0 flex-1">
        <Text className="font-medium text-14">{label}</Text>
        {description ? (
          <Text tone="secondary" className="text-12">
            {description}
          </Text>
        ) : null}
      </View>
      <Switch checked={pressed} disabled={disabled} accessibilityLabel={label} onChange={() => onToggle()} />
    </View>
  );
}
