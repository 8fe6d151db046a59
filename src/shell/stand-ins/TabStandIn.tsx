import type { ReactNode } from "react";
import { ScrollView } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import type { ClientTab } from "@/data/device/role-destinations";
import { Text } from "@/ui/Text";
import { useShellFacts } from "../shell-context";

/** Holds the place of a tab whose feature is still to come. */
export function TabStandIn({ tab, children }: { tab: ClientTab; children?: ReactNode }) {
  const { shellTitleFor } = useShellFacts();
  const { top } = useSafeAreaInsets();
  return (
    <ScrollView className="flex-1 px-16" style={{ paddingTop: top }}>
      <Text variant="h1" className="py-16">
        {shellTitleFor(tab)}
      </Text>
      {children}
    </ScrollView>
  );
}
