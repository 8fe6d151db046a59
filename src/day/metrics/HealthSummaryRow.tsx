import { View } from "react-native";
import Animated, { FadeInLeft, FadeInRight, ZoomIn } from "react-native-reanimated";
import { useI18n } from "@/i18n/provider";
import { isRtlLayout } from "@/platform/text/layout-direction";
import { Skeleton } from "@/ui/forms/Skeleton";
import { Icon } from "@/ui/Icon";
import type { IconName } from "@/ui/icon-names";
import { Pressable } from "@/ui/Pressable";
import { Text } from "@/ui/Text";
import { TABULAR_NUMS } from "@/ui/tabular-nums";
import { useIsDark } from "@/ui/theme/ThemeProvider";
import type { ShinyColor } from "../rings/ring-colors";
import { TrendBadge } from "./TrendBadge";

const STAGGER_MS = 70;
const ROW_MS = 420;
const ICON_AFTER_MS = 210;
const FromStart = isRtlLayout ? FadeInRight : FadeInLeft;

export interface HealthSummaryRowProps {
  index: number;
  icon: IconName;
  colors: ShinyColor;
  label: string;
  value: string | null;
  /** Shown instead of a missing value. */
  emptyText: string;
  /** There may be a value that hasn't been loaded yet. */
  isComing?: boolean;
  trendPercent?: number | null;
  onPress?: () => void;
}

export function HealthSummaryRow({
  index,
  icon,
  colors,
  label,
  value,
  emptyText,
  isComing = false,
  trendPercent = null,
  onPress,
}: HealthSummaryRowProps) {
  const color = useIsDark() ? colors.bright : colors.deep;
  const trend = trendPercent === null ? "" : `, ${trendPercent > 0 ? "+" : ""}${trendPercent}%`;
  const { t } = useI18n();
  const spoken = `${label}: ${value ?? (isComing ? t("loading") : emptyText)}${trend}`;

  const valueOrPlaceholder = () => {
    if (value !== null)
      return (
        <>
          <Text numberOfLines={1} className="shrink font-bold text-15" style={TABULAR_NUMS}>
            {value}
          </Text>
          {trendPercent === null ? null : <TrendBadge percent={trendPercent} />}
        </>
      );
    if (isComing) return <Skeleton width={56} height={14} className="rounded-6" />;
    return (
      <Text
        tone="secondary"
        numberOfLines={1}
        adjustsFontSizeToFit
        minimumFontScale={0.75}
        className="shrink font-semibold text-13"
      >
        {emptyText}
      </Text>
    );
  };
  const content = (
    <>
      <Animated.View entering={ZoomIn.delay(STAGGER_MS * index + ICON_AFTER_MS).springify()}>
        <View
          className="size-30 items-center justify-center rounded-full"
          style={{ borderWidth: 1.5, borderColor: color }}
        >
          <Icon n={icon} s={15} color={color} />
        </View>
      </Animated.View>
      <View className="shrink">
        <Text tone="secondary" numberOfLines={1} className="text-11">
          {label}
        </Text>
        <View className="flex-row items-center gap-3">
          {valueOrPlaceholder()}
          {/* Reserves the height of a value, so that nothing below moves when one arrives. */}
          {value === null ? (
            <Text numberOfLines={1} className="w-0 font-bold text-15">
              {"\u00a0"}
            </Text>
          ) : null}
        </View>
      </View>
    </>
  );
  const row = "flex-row items-center gap-10";
  return (
    <Animated.View entering={FromStart.delay(STAGGER_MS * index).duration(ROW_MS)}>
      {onPress ? (
        <Pressable
          pressScale="button"
          hitSlop={{ top: 4, bottom: 4 }}
          onPress={onPress}
          accessibilityLabel={spoken}
          className={row}
        >
          {content}
        </Pressable>
      ) : (
        <View accessible accessibilityLabel={spoken} className={row}>
          {content}
        </View>
      )}
    </Animated.View>
  );
}
