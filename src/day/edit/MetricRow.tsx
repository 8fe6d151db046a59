import { View } from "react-native";
import { DAY_METRIC_TONES } from "@/domain/day/day-metric-text";
import { DAY_METRICS, type DayMetricId } from "@/domain/day/day-metrics";
import { useI18n } from "@/i18n/provider";
import { cn } from "@/ui/cn";
import { Icon } from "@/ui/Icon";
import { IconButton } from "@/ui/IconButton";
import { Pressable } from "@/ui/Pressable";
import { Switch } from "@/ui/Switch";
import { Text } from "@/ui/Text";
import { isOneWord } from "@/ui/text-of";
import { useIsDark } from "@/ui/theme/ThemeProvider";
import { type SemanticName, semanticColor } from "@/ui/theme/tokens";

interface MetricRowProps {
  metricId: DayMetricId;
  isFirst?: boolean;
  isLast?: boolean;
  isVisible: boolean;
  isShared: boolean;
  /** Always shown, at a fixed position. */
  isPinned?: boolean;
  hasCoach: boolean;
  hasBorder: boolean;
  onToggleVisible: (isVisible: boolean) => void;
  onToggleShared: (isShared: boolean) => void;
  onMove: (step: -1 | 1) => void;
}

function ShareButton({
  label,
  isShared,
  onPress,
}: {
  label: string;
  isShared: boolean;
  onPress: () => void;
}) {
  const { t } = useI18n();
  const ink = isShared ? "text-on-brand" : "text-ink-2";
  return (
    <Pressable
      pressScale="button"
      hitSlop={8}
      onPress={onPress}
      accessibilityLabel={label}
      accessibilityState={{ selected: isShared }}
      className={cn(
        "min-h-30 flex-row items-center gap-4 rounded-full border px-10",
        isShared ? "border-brand bg-brand" : "border-border",
      )}
    >
      <Icon n={isShared ? "ph-eye" : "ph-lock-simple"} s={14} className={ink} />
      <Text tone="inherit" className={cn("font-semibold text-12", ink)}>
        {t("app.dayMetrics.edit.coach")}
      </Text>
    </Pressable>
  );
}

/** A metric with the client's settings for it. */
export function MetricRow({
  metricId,
  isFirst,
  isLast,
  isVisible,
  isShared,
  isPinned = false,
  hasCoach,
  hasBorder,
  onToggleVisible,
  onToggleShared,
  onMove,
}: MetricRowProps) {
  const { t } = useI18n();
  const isDark = useIsDark();
  const row = DAY_METRICS.find(({ id }) => id === metricId);
  if (!row) return null;
  const tone = DAY_METRIC_TONES[row.tone];
  const color = (name: string) => semanticColor(name as SemanticName, isDark);
  const metric = t(`app.dayMetrics.${metricId}`);
  const arrow = { countsEachTap: true, s: 18, size: 28, hitSlop: { left: 8, right: 8 } };

  return (
    <View className={cn("min-h-64 flex-row items-center gap-10 py-6", hasBorder && "border-border border-b")}>
      {isPinned ? null : (
        <View>
          <IconButton
            {...arrow}
            n="ph-arrow-up"
            disabled={isFirst}
            accessibilityLabel={t("app.dayMetrics.edit.moveUp", { metric })}
            onPress={() => onMove(-1)}
          />
          <IconButton
            {...arrow}
            n="ph-arrow-down"
            disabled={isLast}
            accessibilityLabel={t("app.dayMetrics.edit.moveDown", { metric })}
            onPress={() => onMove(1)}
          />
        </View>
      )}
      <View
        className="size-36 items-center justify-center rounded-full"
        style={{ backgroundColor: color(tone.background) }}
      >
        <Icon n={row.icon} s={18} color={color(tone.icon)} />
      </View>
      <View className="min-w-0 flex-1">
        <Text numberOfLines={2} adjustsFontSizeToFit={isOneWord(metric)} className="font-semibold text-15">
          {metric}
        </Text>
        <Text variant="caption" tone="secondary">
          {t(
            row.isSensitive
              ? "app.dayMetrics.edit.privateCaption"
              : `app.dayMetrics.edit.source.${row.source}`,
          )}
        </Text>
      </View>
      {hasCoach ? (
        <ShareButton
          isShared={isShared}
          label={t(isShared ? "app.dayMetrics.edit.sharedAria" : "app.dayMetrics.edit.notSharedAria", {
            metric,
          })}
          onPress={() => onToggleShared(!isShared)}
        />
      ) : null}
      {isPinned ? null : (
        <Switch
          checked={isVisible}
          onChange={onToggleVisible}
          accessibilityLabel={t("app.dayMetrics.edit.showAria", { metric })}
        />
      )}
    </View>
  );
}
