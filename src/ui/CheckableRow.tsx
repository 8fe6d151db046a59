import type { ReactNode } from "react";
import { cn } from "./cn";
import { Pressable } from "./Pressable";
import { Text } from "./Text";

export interface CheckableRowProps {
  role: "checkbox" | "radio";
  checked: boolean;
  label?: string;
  /** Says what is ticked where no label stands beside it. */
  accessibilityLabel?: string;
  disabled?: boolean;
  className?: string;
  onPress: () => void;
  /** The box or ring before the label. */
  children: ReactNode;
}

/** Box and ring are half as large as a thumb. */
const BEYOND = 12;

/** What a checkbox and a radio have in common: the whole row is pressed. */
export function CheckableRow({
  role,
  checked,
  label,
  accessibilityLabel,
  disabled,
  className,
  onPress,
  children,
}: CheckableRowProps) {
  return (
    <Pressable
      pressScale="none"
      hitSlop={BEYOND}
      accessibilityRole={role}
      accessibilityLabel={accessibilityLabel}
      aria-checked={checked}
      disabled={disabled}
      onPress={onPress}
      className={cn("flex-row items-center gap-10", className)}
    >
      {children}
      {label ? <Text className="shrink text-15">{label}</Text> : null}
    </Pressable>
  );
}
