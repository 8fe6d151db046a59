import { View } from "react-native";
import { cn } from "../../cn";
import { useIsStaffSurface } from "../../theme/StaffSurface";

/** The line between two rows. Inset, it starts where the rows' texts do. */
export function GroupedListSeparator({ inset = true }: { inset?: boolean }) {
  const onStaffSurface = useIsStaffSurface();
  return <View className={cn("h-1", onStaffSurface ? "bg-m-divider" : "bg-separator", inset && "ms-58")} />;
}
