import { View } from "react-native";
import { Icon } from "@/ui/Icon";
import { Num } from "@/ui/Num";

/** The deviation of a value from the usual one. */
export function TrendBadge({ percent }: { percent: number }) {
  const color = percent >= 0 ? "text-success-letters" : "text-danger";
  return (
    <View className="flex-row items-center gap-1">
      <Num tone="inherit" className={`font-semibold text-12 ${color}`}>
        {Math.abs(percent)}%
      </Num>
      <Icon n={percent >= 0 ? "ph-trend-up" : "ph-trend-down"} s={12} className={color} />
    </View>
  );
}
