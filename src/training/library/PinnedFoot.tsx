import type { ReactNode } from "react";
import { View } from "react-native";
import { usePointerEventsOnceSeen } from "@/ui/use-pointer-events-once-seen";

/** Pins a button over the end of the page. Its background hides what scrolls by below its round corners. */
export const PinnedFoot = ({ children }: { children: ReactNode }) => (
  <View pointerEvents={usePointerEventsOnceSeen()} className="absolute inset-x-0 bottom-0">
    <View pointerEvents="none" className="absolute inset-x-0 top-1/2 bottom-0 -mx-16 bg-m-bg" />
    {children}
  </View>
);
