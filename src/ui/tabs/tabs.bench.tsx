import { View } from "react-native";
import { Text } from "../Text";
import { Case, useBenchValue } from "../workbench/Case";
import { SwipeableTabContent } from "./SwipeableTabContent";
import type { Tab } from "./UnderlineTab";
import { UnderlineTabs } from "./UnderlineTabs";

const FEW: Tab[] = [
  { id: "about", label: "About", icon: "ph-info" },
  { id: "history", label: "History" },
  { id: "records", label: "Records" },
];
const MANY: Tab[] = [
  ...FEW,
  ...["Measurements", "Photographs", "Appointments"].map((label) => ({ id: label, label })),
];

function Tabs({ tabs }: { tabs: readonly Tab[] }) {
  const [value, setValue] = useBenchValue(tabs[0]?.id ?? "");
  return (
    <>
      <UnderlineTabs tabs={tabs} value={value} onChange={setValue} />
      <SwipeableTabContent tabs={tabs} value={value} onChange={setValue}>
        <View className="h-120 items-center justify-center bg-surface-2">
          <Text>{tabs.find(({ id }) => id === value)?.label}</Text>
        </View>
      </SwipeableTabContent>
    </>
  );
}

/** Tabs with an underline, above a content that can also be swiped. */
export default function TabsBench() {
  return (
    <>
      <Case name="all fit">
        <Tabs tabs={FEW} />
      </Case>
      <Case name="more than fit">
        <Tabs tabs={MANY} />
      </Case>
    </>
  );
}
