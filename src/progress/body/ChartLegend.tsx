import { View } from "react-native";
import { Text } from "@/ui/Text";

interface ChartLegendProps {
  items: readonly { label: string; color: string }[];
}

/** What the lines of a chart stand for. */
export function ChartLegend({ items }: ChartLegendProps) {
  return (
    <View className="flex-row flex-wrap justify-center gap-x-16 gap-y-4">
      {items.map(({ label, color }) => (
        <View key={label} className="flex-row items-center gap-6">
          <View className="h-10 w-10 rounded-3" style={{ backgroundColor: color }} />
          <Text variant="caption" tone="secondary">
            {label}
          </Text>
        </View>
      ))}
    </View>
  );
}
