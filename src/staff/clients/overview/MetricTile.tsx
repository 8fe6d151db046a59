import { View } from "react-native";
import type { DayMetricDescription } from "@/domain/day/day-metric-text";
import { useHasLargeFont } from "@/ui/font-scaling";
import { Icon } from "@/ui/Icon";
import type { IconName } from "@/ui/icon-names";
import { Pressable } from "@/ui/Pressable";
import { Text } from "@/ui/Text";
import { useIsDark } from "@/ui/theme/ThemeProvider";
import { type SemanticName, semanticColor } from "@/ui/theme/tokens";

interface MetricTileProps extends Pick<DayMetricDescription, "icon" | "tone" | "label" | "value" | "detail"> {
  onPress?: () => void;
}

const TILE = "w-[48.5%] gap-4 rounded-12 border border-m-divider p-12";

/** One metric of a client's day. */
export function MetricTile({ icon, tone, label, value, detail, onPress }: MetricTileProps) {
  const isDark = useIsDark();
  const color = (name: string) => semanticColor(name as SemanticName, isDark);
  const content = (
    <>
      <View className="flex-row items-center gap-6">
        <View
          className="size-24 items-center justify-center rounded-full"
          style={{ backgroundColor: color(tone.background) }}
        >
          <Icon n={icon as IconName} s={14} color={color(tone.icon)} />
        </View>
        <Text
          numberOfLines={1}
          adjustsFontSizeToFit={!useHasLargeFont()}
          className="min-w-0 flex-1 text-12 text-m-muted"
        >
          {label}
        </Text>
        {onPress ? <Icon n="ph-pencil-simple" s={14} className="text-m-muted" /> : null}
      </View>
      {value === null ? (
        <Text className="text-18 text-m-muted">—</Text>
      ) : (
        <Text numberOfLines={1} adjustsFontSizeToFit minimumFontScale={0.7} className="font-bold text-18">
          {value}
        </Text>
      )}
      {detail && (value !== null || onPress) ? (
        <Text numberOfLines={1} className="text-12 text-m-muted">
          {detail}
        </Text>
      ) : null}
    </>
  );
  return onPress ? (
    <Pressable onPress={onPress} className={TILE}>
      {content}
    </Pressable>
  ) : (
    <View className={TILE}>{content}</View>
  );
}
