import type { ReactNode } from "react";
import { View } from "react-native";
import { cn } from "../../cn";
import { useHasLargeFont } from "../../font-scaling";
import { Icon } from "../../Icon";
import type { IconName } from "../../icon-names";
import { Text } from "../../Text";
import { GLASS_SURFACE_CLASSES } from "../glass-classes";

export interface DashboardCardProps {
  title: string;
  icon?: IconName;
  /** Shown at the end of the title's row. */
  action?: ReactNode;
  className?: string;
  children?: ReactNode;
}

export function DashboardCard({ title, icon, action, className, children }: DashboardCardProps) {
  const hasLargeLetters = useHasLargeFont();
  return (
    <View className={cn("overflow-hidden", GLASS_SURFACE_CLASSES, className)}>
      <View
        className={cn(
          "min-h-56 flex-row items-center gap-10 border-border border-b px-16 py-8",
          hasLargeLetters && "flex-wrap",
        )}
      >
        {icon ? <Icon n={icon} s={17} className="text-m-muted" /> : null}
        <Text
          numberOfLines={1}
          accessibilityRole="header"
          className={cn("font-semibold text-16", hasLargeLetters ? "max-w-full grow" : "min-w-0 flex-1")}
        >
          {title}
        </Text>
        {action}
      </View>
      <View className="gap-8 p-16">{children}</View>
    </View>
  );
}
