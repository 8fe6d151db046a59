import { View } from "react-native";
import { BenchShell } from "@/frame/page/BenchShell";
import { type ShellFacts, useShell } from "@/frame/shell-context";
import { Text } from "@/ui/Text";
import { Case } from "@/ui/workbench/Case";
import { AppTabBar } from "./AppTabBar";

const CASES: Readonly<Record<string, Partial<ShellFacts>>> = {
  "with a coach": {},
  "food locked, no coach": { hasCoach: false, canLogExtraFood: false },
  "on Nutrition": { activeTab: "nutrition" },
  "on messages": { activeTab: "messages" },
};

function Bar() {
  const { activeTab, goTab, isFabMenuOpen, toggleFabMenu, closeFabMenu } = useShell();
  return (
    <AppTabBar
      activeTab={activeTab}
      goTab={goTab}
      isFabMenuOpen={isFabMenuOpen}
      onFabPress={toggleFabMenu}
      onFabClose={closeFabMenu}
    />
  );
}

export default function TabBarBench() {
  return Object.entries(CASES).map(([name, facts]) => (
    <Case key={name} name={name}>
      <BenchShell facts={facts}>
        <View className="-mx-16 h-480 overflow-hidden">
          <Text className="px-16">{"The page runs out behind the bar. ".repeat(40)}</Text>
          <Bar />
        </View>
      </BenchShell>
    </Case>
  ));
}
