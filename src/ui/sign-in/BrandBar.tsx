import type { ReactNode } from "react";
import { View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

/** The bar at the foot of the entry pages: back at its start, onwards at its end. */
export function BrandBar({ start, end }: { start?: ReactNode; end?: ReactNode }) {
  const insets = useSafeAreaInsets();
  return (
    <View
      className="flex-row items-center justify-between gap-12 rounded-t-20 bg-brand px-16 pt-16"
      style={{ paddingBottom: insets.bottom + 16 }}
    >
      {start ?? <View />}
      {end}
    </View>
  );
}
