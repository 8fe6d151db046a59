import type { ReactNode } from "react";
import { View } from "react-native";
import { useShell } from "@/frame/shell-context";
import { coveredWhile } from "@/ui/covered-while";

/** A tab's page. While the round button's menu lies over it, a screen reader finds nothing there. */
export function BehindMenu({ children }: { children: ReactNode }) {
  const { isFabMenuOpen } = useShell();
  return (
    // Always a view of its own: one that comes and goes would take the whole page out of the screen and back.
    <View collapsable={false} {...coveredWhile(isFabMenuOpen)} className="flex-1">
      {children}
    </View>
  );
}
