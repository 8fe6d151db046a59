import type { ReactNode } from "react";
import { View } from "react-native";
import { cn } from "../cn";
import { Text } from "../Text";

export interface BadgeProps {
  count?: number;
  /** Above it the badge says "99+". */
  max?: number;
  /** A dot in place of the count. */
  dot?: boolean;
  color?: "error" | "primary" | "info";
  children?: ReactNode;
  /** For the badge itself; it may override the position. */
  className?: string;
}

const COLORS = {
  error: { fill: "bg-m-error", text: "text-m-on-error" },
  primary: { fill: "bg-m-primary", text: "text-m-on-primary" },
  info: { fill: "bg-m-info", text: "text-white dark:text-m-paper" },
};

/** A count or a dot over the top corner of what it belongs to. */
export function Badge({
  count = 0,
  max = 99,
  dot = false,
  color = "error",
  children,
  className,
}: BadgeProps) {
  const colors = COLORS[color] ?? COLORS.info;
  // A column stretches the outer box; the inner one stays as wide as what it holds.
  return (
    <View>
      <View className="self-start">
        {children}
        {dot ? (
          <View className={cn("absolute -top-1 -end-1 h-8 w-8 rounded-full", colors.fill, className)} />
        ) : count > 0 ? (
          <View
            className={cn(
              "absolute -top-6 -end-6 min-h-20 min-w-20 items-center justify-center rounded-full px-6",
              colors.fill,
              className,
            )}
          >
            <Text
              tone="inherit"
              className={cn("text-center font-semibold text-12", colors.text)}
              style={{ writingDirection: "ltr", includeFontPadding: false }}
            >
              {count > max ? `${max}+` : String(count)}
            </Text>
          </View>
        ) : null}
      </View>
    </View>
  );
}
