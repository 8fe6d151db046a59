import type { ReactNode } from "react";
import { View } from "react-native";
import { cn } from "../cn";
import { Paper } from "../Paper";
import { Text } from "../Text";

interface PanelProps {
  title?: string;
  /** Shown at the end of the title's row. */
  action?: ReactNode;
  /** The content reaches the panel's edges. */
  flush?: boolean;
  className?: string;
  children?: ReactNode;
}

/** The titled card that staff pages are made of. */
export function Panel({ title, action, flush = false, className, children }: PanelProps) {
  return (
    <Paper className={cn("min-w-0 gap-12", flush ? "overflow-hidden" : "p-16", className)}>
      {title || action ? (
        <View className={cn("flex-row items-center justify-between gap-10", flush && "px-16 pt-16")}>
          <Text
            accessibilityRole={title ? "header" : undefined}
            className="min-w-0 flex-1 font-semibold text-16"
            style={{ letterSpacing: -0.4 }}
          >
            {title}
          </Text>
          {action}
        </View>
      ) : null}
      {children}
    </Paper>
  );
}
