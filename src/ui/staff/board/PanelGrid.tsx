import type { ReactNode } from "react";
import { View } from "react-native";

/** The panels of a dashboard, one below the other. */
export function PanelGrid({ children }: { children?: ReactNode }) {
  return <View className="gap-12">{children}</View>;
}
