import type { ReactNode } from "react";
import { View } from "react-native";

/** The buttons below a dialog, one under the other. */
export const DialogActions = ({ children }: { children: ReactNode }) => (
  <View className="gap-10 pt-20">{children}</View>
);
