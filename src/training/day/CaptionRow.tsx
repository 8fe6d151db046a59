import type { ReactNode } from "react";
import { View } from "react-native";

/** The line above a session's name. `action` is at its end, where it takes no room from the name. */
export const CaptionRow = ({ children, action }: { children: ReactNode; action?: ReactNode }) => (
  <View className="flex-row flex-wrap items-center justify-between gap-x-8 gap-y-2">
    {children}
    {action}
  </View>
);
