import type { ComponentProps } from "react";
import { type GestureResponderEvent, type Insets, Pressable as PlatformPressable } from "react-native";
import { PRESSED_BY_SPACE, takesFocusIf } from "@/platform/submit-key";
import { withTouchArea } from "@/platform/touch-area";
import { cn } from "./cn";
import { feedback as playFeedback } from "./feedback";
import { haptics } from "./haptics";
import { notePressed } from "./read-on";
import { rippleFor } from "./ripple";
import { useIsDark } from "./theme/ThemeProvider";
import { type ControlProps, useMeantTaps } from "./use-meant-taps";

export type PressScale = "button" | "card" | "none";
export type PressFeedback = "scale" | "native" | "none";

export interface PressableProps extends ComponentProps<typeof PlatformPressable>, ControlProps {
  /** How far the surface shrinks under the finger. */
  pressScale?: PressScale;
  /** "native" shrinks like a button, with ripple and a light haptic at touch-down. */
  feedback?: PressFeedback;
  /** Lets the phone answer the press itself. */
  haptic?: boolean;
}

const BUTTON_SCALE = "active:scale-96";
const CARD_SCALE = "active:scale-98";

function scaleClass(mode: PressFeedback, pressScale: PressScale): string {
  if (mode === "none") return "";
  return mode === "native" || pressScale === "button" ? BUTTON_SCALE : CARD_SCALE;
}

/** A plain number reaches up and down only: at its sides a control has neighbours. Who has room there names them. */
function reachOf(hitSlop: PressableProps["hitSlop"]): Insets | null | undefined {
  if (typeof hitSlop !== "number") return hitSlop;
  return hitSlop > 0 ? { top: hitSlop, bottom: hitSlop } : undefined;
}

/**
 * Nearly every surface that can be tapped. A phone reads the texts in it only where it has no label: beside one,
 * all else that it shows belongs into `accessibilityValue.text`, which is said after the label.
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
  isFinal,
  accessible = true,
  accessibilityState: state,
  accessibilityValue: value,
  ...rest
}: PressableProps) {
  const isDark = useIsDark();
  const mode = feedback ?? (pressScale === "none" ? "none" : "scale");
  const isNative = mode === "native";
  const taps = useMeantTaps({ countsEachTap, isFinal }, Boolean(disabled));
  const reach = reachOf(hitSlop);

  const touch = (event: GestureResponderEvent) => {
    if (!taps.isForThis(event)) return;
    if (isNative) haptics.light();
    onPressIn?.(event);
  };
  const press = (event: GestureResponderEvent) => {
    if (!taps.counts(event)) return;
    notePressed(event);
    if (haptic) playFeedback("select");
    onPress?.(event);
  };

  return (
    <PlatformPressable
      accessible={accessible}
      // What a screen reader passes over is no button to it, and no stop for the keyboard.
      accessibilityRole={accessible ? "button" : undefined}
      focusable={accessible}
      // The browser's word for the same.
      tabIndex={accessible ? undefined : -1}
      android_ripple={isNative ? rippleFor(isDark) : undefined}
      accessibilityState={state}
      accessibilityValue={value}
      // Browsers know the state by these names alone.
      aria-selected={state?.selected}
      aria-checked={state?.checked}
      aria-expanded={state?.expanded}
      // An empty text, not a missing one: else a phone goes on saying the old one.
      aria-valuetext={value && (value.text ?? "")}
      {...takesFocusIf(taps.isForThis)}
      {...PRESSED_BY_SPACE}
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
