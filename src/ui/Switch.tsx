import { Switch as PlatformSwitch, View } from "react-native";
import { keepFromKeyboard } from "@/platform/keyboard-stops";
import { haptics } from "./haptics";
import { SWITCH_TRACK_OFF } from "./theme/palettes";
import { useAppTheme } from "./theme/ThemeProvider";
import { schemeOf, semanticColor } from "./theme/tokens";

export interface SwitchProps {
  checked?: boolean;
  /** Without it the switch only shows how things stand, within something that is pressed as a whole. */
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
  const onlyShows = !onChange;
  return (
    <View
      aria-hidden={onlyShows}
      pointerEvents={onlyShows ? "none" : undefined}
      className="justify-center self-stretch"
    >
      <PlatformSwitch
        ref={onlyShows ? keepFromKeyboard : undefined}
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
