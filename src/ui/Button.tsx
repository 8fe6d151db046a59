import { cloneElement, isValidElement, type ReactElement, type ReactNode } from "react";
import { ActivityIndicator, type GestureResponderEvent, View } from "react-native";
import { withUniwind } from "uniwind";
import { buttonColors } from "./button-colors";
import { cn, defaultRadius } from "./cn";
import { useMaxLabelLines } from "./font-scaling";
import { Icon } from "./Icon";
import type { IconName } from "./icon-names";
import { Pressable, type PressableProps } from "./Pressable";
import { useSpokenRowName } from "./row-name";
import { Text } from "./Text";
import { textOf } from "./text-of";
import type { ControlProps } from "./use-tap-guard";

export type ButtonVariant = "text" | "contained" | "tonal" | "outlined" | "danger";
export type ButtonColor = "primary" | "error" | "success" | "inherit" | "dark";
export type ButtonSize = "small" | "medium" | "large";
/** An icon of the app, or an element; one without a class takes the button's icon colour. */
export type ButtonIcon = IconName | ReactElement<{ className?: string }> | "" | false | null;

export interface ButtonProps extends ControlProps {
  variant?: ButtonVariant;
  color?: ButtonColor;
  size?: ButtonSize;
  fullWidth?: boolean;
  startIcon?: ButtonIcon;
  endIcon?: ButtonIcon;
  loading?: boolean;
  disabled?: boolean;
  /** For a toggle button: whether it is on. */
  selected?: boolean;
  onPress?: (event: GestureResponderEvent) => void;
  className?: string;
  labelClassName?: string;
  children?: ReactNode;
  accessibilityLabel?: string;
  accessibilityValue?: PressableProps["accessibilityValue"];
  testID?: string;
}

const MEDIUM = { box: "px-24 min-h-48 min-w-64", label: "button", icon: 20, touchArea: undefined } as const;
const SIZES = {
  small: {
    box: "px-16 min-h-36 min-w-64",
    label: "label",
    icon: 16,
    touchArea: 6,
  },
  medium: MEDIUM,
  large: MEDIUM,
} as const;

function iconContent(icon: Exclude<ButtonIcon, "" | false | null>, size: number, colorClass: string) {
  if (typeof icon === "string") return <Icon n={icon} s={size} className={colorClass} />;
  if (!isValidElement(icon) || icon.props.className) return icon;
  return cloneElement(icon, { className: colorClass });
}

const Indicator = withUniwind(ActivityIndicator, {
  color: { fromClassName: "className", styleProperty: "color" },
});

/** Centred in a busy button; `className` gives it the label's colour. */
export function Spinner({ className }: { className: string }) {
  return (
    <View pointerEvents="none" className="absolute inset-0 items-center justify-center">
      <Indicator size="small" className={className} />
    </View>
  );
}

export function Button({
  variant = "text",
  color = "primary",
  size = "medium",
  fullWidth = false,
  startIcon,
  endIcon,
  loading = false,
  disabled = false,
  selected,
  onPress,
  className,
  labelClassName,
  children,
  accessibilityLabel,
  accessibilityValue,
  testID,
  // Red buttons are destructive.
  isIrreversible = color === "error",
  countsEachTap,
}: ButtonProps) {
  const sizes = SIZES[size] ?? MEDIUM;
  const colors = buttonColors(variant, color);
  const inactive = disabled || loading;
  const looksDisabled = disabled && !loading;
  const iconClass = looksDisabled ? "text-ink-3" : colors.icon;
  // While loading, the content stays laid out but transparent, so that the button keeps its width.
  const hidden = loading && "opacity-0";
  const label = textOf(children);
  const mostLines = useMaxLabelLines(label);
  const about = useSpokenRowName(accessibilityLabel ?? label ?? undefined);

  return (
    <Pressable
      isIrreversible={isIrreversible}
      countsEachTap={countsEachTap}
      feedback="native"
      disabled={inactive}
      onPress={onPress}
      hitSlop={sizes.touchArea}
      testID={testID}
      accessibilityLabel={accessibilityLabel ?? (typeof children === "string" ? children : undefined)}
      accessibilityValue={accessibilityValue ?? about}
      accessibilityState={{ disabled: inactive, busy: loading, selected }}
      className={cn(
        "max-w-full flex-row items-center justify-center overflow-hidden py-4",
        defaultRadius("rounded-button", className),
        sizes.box,
        colors.background,
        fullWidth && "self-stretch",
        // Undoes the dimming of disabled buttons: a loading one keeps its look.
        loading && "opacity-100",
        className,
        looksDisabled && variant !== "text" && "bg-surface-2",
      )}
    >
      {startIcon ? (
        <View className={cn("me-8", hidden)}>{iconContent(startIcon, sizes.icon, iconClass)}</View>
      ) : null}
      {label === null ? (
        <View className={cn("shrink flex-row items-center", hidden)}>{children}</View>
      ) : (
        <Text
          tone="inherit"
          variant={sizes.label}
          numberOfLines={mostLines}
          className={cn(
            "shrink text-center",
            colors.label,
            looksDisabled && "text-ink-3",
            hidden,
            labelClassName,
          )}
        >
          {label}
        </Text>
      )}
      {endIcon ? (
        <View className={cn("ms-8", hidden)}>{iconContent(endIcon, sizes.icon, iconClass)}</View>
      ) : null}
      {loading ? <Spinner className={cn(colors.label, labelClassName)} /> : null}
    </Pressable>
  );
}
