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
 * One row of a virtualised list that looks like a single card. `renderItem` should return a separate component for the
 * row, because inline elements would be rerendered with every further row.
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
