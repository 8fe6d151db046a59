import { View } from "react-native";
import { ALIGN_TO_START } from "@/platform/text/layout-direction";
import { Text } from "@/ui/Text";

interface DetailGridProps {
  items: readonly { label: string; value: string }[];
}

/** Short facts, two in a row. */
export const DetailGrid = ({ items }: DetailGridProps) => (
  <View className="flex-row flex-wrap justify-between gap-y-8">
    {items.map(({ label, value }) => (
      <View key={label} className="w-[48.5%] gap-2">
        <Text tone="secondary" className="text-12">
          {label}
        </Text>
        <Text selectable className="font-semibold text-12" style={{ textAlign: ALIGN_TO_START }}>
          {value}
        </Text>
      </View>
    ))}
  </View>
);
