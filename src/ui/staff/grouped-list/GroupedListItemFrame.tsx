import type { ReactNode } from "react";
import { View } from "react-native";
import { cn } from "../../cn";
import { useIsStaffSurface } from "../../theme/StaffSurface";
import { GroupedListSeparator } from "./GroupedListSeparator";

export interface GroupedListItemFrameProps {
  isFirst?: boolean;
  isLast?: boolean;
  children?: ReactNode;
}

/**
 * One row of a long list that is drawn piece by piece and shall look like one card. Let `renderItem` return a
 * component of its own for the row: what it puts together in place is drawn again with every row that comes after.
 */
export function GroupedListItemFrame({ isFirst, isLast, children }: GroupedListItemFrameProps) {
  const onStaffSurface = useIsStaffSurface();
  return (
    <View
      className={cn(
        "overflow-hidden",
        onStaffSurface ? "bg-m-paper" : "bg-surface-card",
        isFirst && "rounded-t-16",
        isLast && "rounded-b-16",
      )}
    >
      {isFirst ? null : <GroupedListSeparator />}
      {children}
    </View>
  );
}
