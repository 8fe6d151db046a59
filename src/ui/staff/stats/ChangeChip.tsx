import { View } from "react-native";
import { Icon } from "../../Icon";
import { Num } from "../../Num";

/** A change in percent, which isn't rounded here. No change counts as good. */
export function ChangeChip({ percent }: { percent: number }) {
  const rises = percent >= 0;
  const color = rises ? "text-brand-text" : "text-danger";
  return (
    <View className="min-h-28 flex-row items-center gap-4 rounded-full bg-brand-tint px-10">
      <Icon n={rises ? "ph-trend-up" : "ph-trend-down"} s={16} className={color} />
      <Num size="sm" numberOfLines={1} className={color}>
        {`${rises ? "+" : ""}${percent}%`}
      </Num>
    </View>
  );
}
