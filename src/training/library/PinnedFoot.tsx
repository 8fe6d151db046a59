import type { ReactNode } from "react";
import { View } from "react-native";
import { useTouchesOnceSeen } from "@/ui/use-touches-once-seen";

/** A way on that lies over the end of the page. What scrolls by doesn't come out below its round corners. */
export const PinnedFoot = ({ children }: { children: ReactNode }) => (
  <View pointerEvents={useTouchesOnceSeen()} className="absolute inset-x-0 bottom-0">
    <View pointerEvents="none" className="absolute inset-x-0 top-1/2 bottom-0 -mx-16 bg-m-bg" />
    {children}
  </View>
);
