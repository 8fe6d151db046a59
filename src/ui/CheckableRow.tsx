import type { ReactNode } from "react";
import { cn } from "./cn";
import { Pressable } from "./Pressable";
import { Text } from "./Text";

export interface CheckableRowProps {
  role: "checkbox" | "radio";
  checked: boolean;
  label?: string;
  disabled?: boolean;
  className?: string;
  onPress: () => void;
  /** The box or ring before the label. */
  children: ReactNode;
}

/** What a checkbox and a radio have in common: the whole row is pressed. */
export function CheckableRow({
  role,
  checked,
  label,
  disabled,
  className,
  onPress,
  children,
}: CheckableRowProps) {
  return (
    <Pressable
      pressScale="none"
      accessibilityRole={role}
      accessibilityState={{ checked, disabled: Boolean(disabled) }}
      disabled={disabled}
      onPress={onPress}
      className={cn("flex-row items-center", className)}
    >
      {children}
      {label ? <Text className="ms-10 shrink text-15">{label}</Text> : null}
    </Pressable>
  );
}
