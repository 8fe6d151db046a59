import type { ReactNode } from "react";
import { View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { cn } from "../cn";
import { useHasLargeFont } from "../font-scaling";

/** The bar at the foot of the entry pages: back at its start, onwards at its end. */
export function BrandBar({ start, end }: { start?: ReactNode; end?: ReactNode }) {
  const insets = useSafeAreaInsets();
  // With a large system font, two long labels don't fit side by side.
  const wraps = useHasLargeFont();
  return (
    <View
      className={cn(
        "flex-row items-center justify-between gap-12 rounded-t-20 bg-brand px-16 pt-16",
        wraps && "flex-wrap gap-4 px-12",
      )}
      style={{ paddingBottom: insets.bottom + 16 }}
    >
      {start ?? <View />}
      {end}
    </View>
  );
}
