import type { ReactNode } from "react";
import { View } from "react-native";
import { cn } from "../../cn";
import { Text } from "../../Text";
import { useIsStaffSurface } from "../../theme/StaffSurface";
import { GroupedListGroup } from "./GroupedListGroup";

export interface GroupedListSectionProps {
  title?: string;
  count?: number | null;
  children?: ReactNode;
  className?: string;
}

/** A group of rows under its title. */
export function GroupedListSection({ title, count, children, className }: GroupedListSectionProps) {
  const onStaffSurface = useIsStaffSurface();
  return (
    <View className={cn("min-w-0 gap-6", className)}>
      {title ? (
        <Text
          accessibilityRole="header"
          className={cn(
            "px-14 font-semibold text-12",
            onStaffSurface ? "text-m-muted" : "text-ink-secondary",
          )}
        >
          {count === undefined || count === null ? title : `${title} · ${count}`}
        </Text>
      ) : null}
      <GroupedListGroup>{children}</GroupedListGroup>
    </View>
  );
}
