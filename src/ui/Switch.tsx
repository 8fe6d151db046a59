import { Switch as PlatformSwitch, View } from "react-native";
import { haptics } from "./haptics";
import { SWITCH_TRACK_OFF } from "./theme/palettes";
import { useAppTheme } from "./theme/ThemeProvider";
import { schemeOf, semanticColor } from "./theme/tokens";

export interface SwitchProps {
  checked?: boolean;
  onChange?: (checked: boolean) => void;
  disabled?: boolean;
  accessibilityLabel?: string;
}

export function Switch({ checked, onChange, disabled, accessibilityLabel }: SwitchProps) {
  const { palette, isDark } = useAppTheme();
  const off = SWITCH_TRACK_OFF[schemeOf(isDark)];
  const thumb = semanticColor("on-brand", isDark);
  // In the browser the thumb has a colour of its own while the switch is on.
  const thumbColors = { thumbColor: thumb, activeThumbColor: thumb };
  return (
    <View className="justify-center self-stretch">
      <PlatformSwitch
        {...thumbColors}
        value={Boolean(checked)}
        disabled={disabled}
        accessibilityLabel={accessibilityLabel}
        trackColor={{ true: palette.primary, false: off }}
        ios_backgroundColor={off}
        onValueChange={(next) => {
          haptics.selection();
          onChange?.(next);
        }}
      />
    </View>
  );
}
