import type { ReactNode } from "react";
import { View } from "react-native";
import { cn } from "./cn";
import { Pressable } from "./Pressable";
import { Text } from "./Text";

export interface CheckableRowProps {
  role: "checkbox" | "radio";
  checked: boolean;
  label?: string;
  /** Shown below the label. */
  hint?: string;
  /** Needed if there is no `label`. */
  accessibilityLabel?: string;
  disabled?: boolean;
  className?: string;
  onPress: () => void;
  /** The box or ring before the label. */
  children: ReactNode;
}

/** Box and ring are only half as large as a touch target. */
const BEYOND = 12;
/** Without a label the touch area extends sideways, too. */
const ALL_AROUND = { top: BEYOND, bottom: BEYOND, left: BEYOND, right: BEYOND };

const ROW = "flex-row items-center gap-10";
const BELOW_LABEL = { checkbox: "ps-32", radio: "ps-30" };

/** The row that checkbox and radio share: all of it is pressable. */
export function CheckableRow({
  role,
  checked,
  label,
  hint,
  accessibilityLabel,
  disabled,
  className,
  onPress,
  children,
}: CheckableRowProps) {
  const line = (
    <>
      {children}
      {label ? <Text className="shrink text-15">{label}</Text> : null}
    </>
  );
  return (
    <Pressable
      pressScale="none"
      hitSlop={hint ? undefined : label ? BEYOND : ALL_AROUND}
      accessibilityRole={role}
      accessibilityLabel={accessibilityLabel}
      aria-checked={checked}
      disabled={disabled}
      onPress={onPress}
      className={cn(hint ? "gap-2" : ROW, className)}
    >
      {hint ? <View className={ROW}>{line}</View> : line}
      {hint ? <Text className={cn("text-13 text-m-muted", BELOW_LABEL[role])}>{hint}</Text> : null}
    </Pressable>
  );
}
