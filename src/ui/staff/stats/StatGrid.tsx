import type { ReactNode } from "react";
import { View } from "react-native";

/** Figures on cards, two in a row. */
export function StatGrid({ children }: { children?: ReactNode }) {
  return <View className="flex-row flex-wrap gap-10">{children}</View>;
}
