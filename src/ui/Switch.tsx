import { useRef } from "react";
import { Switch as PlatformSwitch, View } from "react-native";
import { removeFromTabOrder } from "@/platform/accessibility/inert";
import { nextFrame } from "@/platform/screen/next-frame";
import { haptics } from "./haptics";
import { SWITCH_TRACK_OFF } from "./theme/palettes";
import { useAppTheme } from "./theme/ThemeProvider";
import { schemeOf, semanticColor } from "./theme/tokens";
import { DOUBLE_TAP_MS } from "./use-tap-guard";

export interface SwitchProps {
  checked?: boolean;
  /** Without it the switch is display-only, inside something that is pressable as a whole. */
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
  // Mouse, keyboard and screen reader fire no touch event: each of their presses counts.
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
        ref={onlyShows ? removeFromTabOrder : undefined}
        {...thumbColors}
        value={Boolean(checked)}
        disabled={disabled}
        accessibilityLabel={accessibilityLabel}
        trackColor={{ true: palette.primary, false: off }}
        ios_backgroundColor={off}
        onValueChange={(next) => {
          // Ignores a habitual double tap, which would undo the change. The platform then resets to `value`.
          if (isTouched.current && performance.now() - changedAt.current < DOUBLE_TAP_MS) return;
          changedAt.current = performance.now();
          void nextFrame().then(() => {
            // On a slow phone the change is visible only now, and the second tap arrives just as late.
            changedAt.current = performance.now();
          });
          haptics.selection();
          onChange?.(next);
        }}
      />
    </View>
  );
}
