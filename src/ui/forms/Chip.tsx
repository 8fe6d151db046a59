import type { ReactElement } from "react";
import { View } from "react-native";
import { useActiveLocale } from "@/i18n/provider";
import { translate } from "@/i18n/translate";
import { cn, defaultRadius } from "../cn";
import { Icon } from "../Icon";
import type { IconName } from "../icon-names";
import { Pressable } from "../Pressable";
import { spokenValue } from "../spoken-value";
import { Text } from "../Text";

const COLORS = {
  default: { fill: "bg-surface-2", label: "text-ink-2", icon: "text-ink-2" },
  primary: { fill: "bg-brand-tint", label: "text-brand-text", icon: "text-brand-text" },
  success: { fill: "bg-surface-2", label: "text-ink", icon: "text-success" },
  // Not the brand's tint: a company's accent replaces it, and red letters on blue can't be read.
  error: { fill: "bg-notice-error", label: "text-danger", icon: "text-danger" },
  info: { fill: "bg-surface-2", label: "text-ink-2", icon: "text-ink-2" },
  warning: { fill: "bg-surface-2", label: "text-ink", icon: "text-warning" },
};
const SELECTED = { fill: "bg-brand", label: "text-on-brand", icon: "text-on-brand" };

const SIZES = {
  small: { box: "min-h-28 px-10", label: "caption", icon: 16, above: 8 },
  medium: { box: "min-h-32 px-12", label: "label", icon: 18, above: 6 },
} as const;

export type ChipColor = keyof typeof COLORS;

export interface ChipProps {
  label: string;
  color?: ChipColor;
  size?: keyof typeof SIZES;
  icon?: IconName | ReactElement;
  onPress?: () => void;
  onDelete?: () => void;
  selected?: boolean;
  /** Shows the selection by a tint instead of a check mark, so that the chip keeps its width. */
  isTinted?: boolean;
  /** For a chip in a row of tabs. */
  accessibilityRole?: "tab" | "button";
  className?: string;
  labelClassName?: string;
}

/** A small rounded label that can be chosen or taken away. */
export function Chip({
  label,
  color = "default",
  size = "medium",
  icon,
  onPress,
  onDelete,
  selected = false,
  isTinted = false,
  accessibilityRole = "button",
  className,
  labelClassName,
}: ChipProps) {
  const language = useActiveLocale();
  const colors = selected ? SELECTED : (COLORS[isTinted ? "primary" : color] ?? COLORS.default);
  const sizes = SIZES[size];
  const box = cn(
    "max-w-full flex-row items-center self-start",
    defaultRadius("rounded-full", className),
    sizes.box,
    colors.fill,
    className,
  );
  const content = (
    <>
      {selected ? <Icon n="ph-check" s={14} className={cn("me-4", colors.icon)} /> : null}
      {icon ? (
        <View className="me-4">
          {typeof icon === "string" ? <Icon n={icon} s={sizes.icon} className={colors.icon} /> : icon}
        </View>
      ) : null}
      <Text
        variant={sizes.label}
        tone="inherit"
        numberOfLines={1}
        className={cn("shrink", colors.label, labelClassName)}
      >
        {label}
      </Text>
    </>
  );
  const cross = onDelete ? (
    <Pressable
      pressScale="none"
      // If the label isn't a button, the touch area may extend over it.
      hitSlop={onPress ? 14 : { top: 14, bottom: 14, left: 7, right: 7 }}
      accessibilityLabel={translate(language, "deleteLabel")}
      accessibilityValue={spokenValue(label)}
      onPress={onDelete}
      // Extends the touch area to the edge of the chip.
      className="-me-10 ps-4 pe-10"
    >
      <Icon n="ph-x" s={16} className={colors.icon} />
    </Pressable>
  ) : null;
  const button = (layout: string) => (
    <Pressable
      pressScale="button"
      accessibilityRole={accessibilityRole}
      aria-selected={selected || isTinted}
      hitSlop={sizes.above}
      onPress={onPress}
      className={layout}
    >
      {content}
    </Pressable>
  );
  if (onPress && !cross) return button(box);
  // Two buttons side by side, because screen readers can't reach a nested one.
  return (
    <View className={box}>
      {onPress ? button("shrink flex-row items-center self-stretch") : content}
      {cross}
    </View>
  );
}
