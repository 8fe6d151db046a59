import type { ComponentProps } from "react";
import { type GestureResponderEvent, type Insets, Pressable as PlatformPressable } from "react-native";
import { PRESSED_BY_SPACE, takesFocusIf } from "@/platform/keyboard/submit-key";
import { pressedByRightClick } from "@/platform/touch/right-click";
import { withTouchArea } from "@/platform/touch/touch-area";
import { cn } from "./cn";
import { feedback as playFeedback } from "./feedback";
import { haptics } from "./haptics";
import { notePressed } from "./restore-focus";
import { rippleFor } from "./ripple";
import { useIsDark } from "./theme/ThemeProvider";
import { type ControlProps, useTapGuard } from "./use-tap-guard";

export type PressScale = "button" | "card" | "none";
export type PressFeedback = "scale" | "native" | "none";

export interface PressableProps extends ComponentProps<typeof PlatformPressable>, ControlProps {
  /** How far the surface shrinks under the finger. */
  pressScale?: PressScale;
  /** "native" shrinks like a button, with ripple and a light haptic at touch-down. */
  feedback?: PressFeedback;
  /** A light haptic on press. */
  haptic?: boolean;
}

const BUTTON_SCALE = "active:scale-96";
const CARD_SCALE = "active:scale-98";

function scaleClass(mode: PressFeedback, pressScale: PressScale): string {
  if (mode === "none") return "";
  return mode === "native" || pressScale === "button" ? BUTTON_SCALE : CARD_SCALE;
}

/**
 * A plain number extends the touch area only vertically, because most controls have neighbours at their sides. Pass
 * insets to extend it there, too.
 */
function reachOf(hitSlop: PressableProps["hitSlop"]): Insets | null | undefined {
  if (typeof hitSlop !== "number") return hitSlop;
  return hitSlop > 0 ? { top: hitSlop, bottom: hitSlop } : undefined;
}

/**
 * The base of nearly all controls. If it has a label, phones don't read out the texts in it: all else that it shows
 * belongs into `accessibilityValue.text`, which is read after the label.
 */
export function Pressable({
  pressScale = "card",
  feedback,
  haptic = false,
  disabled,
  onPress,
  onPressIn,
  className,
  hitSlop,
  children,
  countsEachTap,
  isIrreversible,
  accessible = true,
  accessibilityState: state,
  accessibilityValue: value,
  ...rest
}: PressableProps) {
  const isDark = useIsDark();
  const mode = feedback ?? (pressScale === "none" ? "none" : "scale");
  const isNative = mode === "native";
  const taps = useTapGuard({ countsEachTap, isIrreversible }, Boolean(disabled));
  const reach = reachOf(hitSlop);

  const touch = (event: GestureResponderEvent) => {
    if (!taps.isIntended(event)) return;
    if (isNative) haptics.light();
    onPressIn?.(event);
  };
  const press = (event: GestureResponderEvent) => {
    if (!taps.acceptTap(event)) return;
    notePressed(event);
    if (haptic) playFeedback("select");
    onPress?.(event);
  };

  return (
    <PlatformPressable
      accessible={accessible}
      // If screen readers skip it, it has no role and isn't focusable either.
      accessibilityRole={accessible ? "button" : undefined}
      focusable={accessible}
      // The same as `focusable`, for browsers.
      tabIndex={accessible ? undefined : -1}
      android_ripple={isNative ? rippleFor(isDark) : undefined}
      accessibilityState={state}
      accessibilityValue={value}
      // Browsers get these states only from the `aria-` props.
      aria-selected={state?.selected}
      aria-checked={state?.checked}
      aria-expanded={state?.expanded}
      // An empty text clears the value. Without one, phones go on reading out the old value.
      aria-valuetext={value && (value.text ?? "")}
      {...takesFocusIf(taps.isIntended)}
      {...PRESSED_BY_SPACE}
      {...pressedByRightClick(disabled ? undefined : rest.onLongPress)}
      {...rest}
      hitSlop={reach}
      disabled={disabled}
      onPressIn={touch}
      onPress={press}
      className={cn(scaleClass(mode, pressScale), disabled && "opacity-50", className)}
    >
      {withTouchArea(children, reach)}
    </PlatformPressable>
  );
}
