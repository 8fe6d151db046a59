import { View } from "react-native";
import type { DayMetricDescription } from "@/domain/day/day-metric-text";
import { useI18n } from "@/i18n/provider";
import { Skeleton } from "@/ui/forms/Skeleton";
import { useIsGlassCard } from "@/ui/GlassCardProvider";
import { Icon } from "@/ui/Icon";
import type { IconName } from "@/ui/icon-names";
import { Pressable } from "@/ui/Pressable";
import { spokenValue } from "@/ui/spoken-value";
import { Text } from "@/ui/Text";
import { TABULAR_NUMS } from "@/ui/tabular-nums";
import { withAlpha } from "@/ui/theme/color-math";
import { useIsDark } from "@/ui/theme/ThemeProvider";
import { type SemanticName, semanticColor } from "@/ui/theme/tokens";

interface DayMetricTileProps extends Pick<DayMetricDescription, "tone" | "label"> {
  icon: string;
  /** Null while loading. */
  value: string | null;
  detail?: string | null;
  onPress?: () => void;
}

/** A pressable tile for one metric. It becomes as high as a card beside it. */
export function DayMetricTile({ icon, tone, label, value, detail, onPress }: DayMetricTileProps) {
  const { t } = useI18n();
  const isGlass = useIsGlassCard();
  const isDark = useIsDark();
  const color = (name: string) => semanticColor(name as SemanticName, isDark);
  const ink = color("ink");
  return (
    <Pressable
      pressScale="button"
      onPress={onPress}
      accessibilityLabel={`${label}: ${value ?? t("loading")}`}
      accessibilityValue={spokenValue(detail)}
      className="min-h-64 w-full grow flex-row items-center gap-10 overflow-hidden rounded-12 px-10"
      style={{ backgroundColor: isGlass ? withAlpha(ink, 0.05) : color(tone.background) }}
    >
      <View
        className="size-44 items-center justify-center rounded-full"
        style={{ backgroundColor: isGlass ? withAlpha(ink, 0.1) : color("surface") }}
      >
        <Icon n={icon as IconName} s={24} color={color(tone.icon)} />
      </View>
      <View className="min-w-0 flex-1 justify-center">
        <Text variant="caption" tone="secondary" numberOfLines={1}>
          {label}
        </Text>
        {value === null ? (
          <Skeleton width={72} height={16} className="my-4 rounded-6" />
        ) : (
          <Text
            numberOfLines={1}
            adjustsFontSizeToFit
            minimumFontScale={0.75}
            className="font-semibold text-16"
            style={[TABULAR_NUMS, { color: color(tone.ink) }]}
          >
            {value}
          </Text>
        )}
        {detail ? (
          // Shrinks instead of being truncated, which would change the number: 15 days became 5 in Arabic.
          <Text variant="caption" tone="secondary" numberOfLines={1} adjustsFontSizeToFit>
            {detail}
          </Text>
        ) : null}
      </View>
    </Pressable>
  );
}
