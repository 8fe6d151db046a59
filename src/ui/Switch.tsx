import { useRef } from "react";
import { Switch as PlatformSwitch, View } from "react-native";
import { keepFromKeyboard } from "@/platform/keyboard-stops";
import { nextFrame } from "@/platform/next-frame";
import { haptics } from "./haptics";
import { SWITCH_TRACK_OFF } from "./theme/palettes";
import { useAppTheme } from "./theme/ThemeProvider";
import { schemeOf, semanticColor } from "./theme/tokens";
import { HABIT_MS } from "./use-meant-taps";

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
  const changedAt = useRef(Number.NEGATIVE_INFINITY);
  // A mouse, keys and screen readers tell of no touch: whoever has these means each press.
  const isTouched = useRef(false);
  return (
    <View
      onTouchStart={() => {
        isTouched.current = true;
      }}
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
          // A second tap out of habit would take the first one back. The platform then shows `value` again.
          if (isTouched.current && performance.now() - changedAt.current < HABIT_MS) return;
          changedAt.current = performance.now();
          void nextFrame().then(() => {
            // On a slow phone it shows only now, and the second tap is heard as late.
            changedAt.current = performance.now();
          });
          haptics.selection();
          onChange?.(next);
        }}
      />
    </View>
  );
}
