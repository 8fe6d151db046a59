import type { ReactNode } from "react";
import { type DimensionValue, View } from "react-native";
import { cn } from "../cn";
import { Chip, type ChipColor } from "../forms/Chip";
import { Icon } from "../Icon";
import type { IconName } from "../icon-names";
import { Num } from "../Num";
import { Pressable } from "../Pressable";
import { Text } from "../Text";
import { useAppTheme } from "../theme/ThemeProvider";
import { metricHueClasses } from "./metric-hue-classes";

const DENSITIES = {
  default: { box: "p-12", badge: "size-30", icon: 17, value: "text-22", unit: "text-13", isDense: false },
  dense: { box: "h-40 px-10", badge: "size-20", icon: 16, value: "text-15", unit: "text-12", isDense: true },
} as const;

const LAYOUTS = { row: "flex-row items-center gap-12", stack: "items-start gap-10" } as const;

const BADGE_COLORS: Readonly<Record<string, ChipColor>> = { good: "success", warn: "warning", bad: "error" };

export interface MetricTileProps {
  label: string;
  value: string;
  unit?: string;
  icon?: IconName;
  hue?: string;
  /** The progress of the metric: this share of the tile is tinted. */
  ratio?: number | null;
  caption?: string;
  badge?: { text: string; status: string };
  layout?: keyof typeof LAYOUTS;
  density?: keyof typeof DENSITIES;
  /** Without background and tint. */
  plain?: boolean;
  onPress?: () => void;
  disabled?: boolean;
  className?: string;
  children?: ReactNode;
}

/** The share of a tile that its tint covers, 0 to 1. */
const tintedShare = (ratio: unknown): number =>
  typeof ratio === "number" && Number.isFinite(ratio) ? Math.min(1, Math.max(0, ratio)) : 0;

/** A figure with its name, on a surface that fills up. */
export function MetricTile({
  label,
  value,
  unit,
  icon,
  hue = "neutral",
  ratio,
  caption,
  badge,
  layout = "row",
  density = "default",
  plain = false,
  onPress,
  disabled = false,
  className,
  children,
}: MetricTileProps) {
  const { metric } = useAppTheme();
  const colors = metric(hue);
  const classes = metricHueClasses(hue);
  const sizes = DENSITIES[density] ?? DENSITIES.default;
  const share = plain ? 0 : tintedShare(ratio);
  const width: DimensionValue = `${share * 100}%`;
  const look = cn(
    "relative w-full min-w-0 overflow-hidden rounded-18",
    !plain && "bg-surface-card",
    sizes.box,
    LAYOUTS[layout] ?? LAYOUTS.row,
    onPress && disabled && "opacity-45",
    className,
  );
  const content = (
    <>
      {share > 0 ? (
        <View
          testID="tint"
          pointerEvents="none"
          className={cn("absolute inset-y-0 start-0", classes.tint)}
          style={{ width }}
        />
      ) : null}
      {icon ? (
        <View
          className={cn("items-center justify-center rounded-full", sizes.badge)}
          style={sizes.isDense ? undefined : { backgroundColor: colors.main }}
        >
          {sizes.isDense ? (
            <Icon n={icon} s={sizes.icon} className={classes.ink} />
          ) : (
            <Icon n={icon} s={sizes.icon} color={colors.fill} />
          )}
        </View>
      ) : null}
      <View className="min-w-0 flex-1 gap-2">
        <View className="flex-row items-baseline gap-3">
          <Num tone="inherit" numberOfLines={1} className={cn("font-semibold text-m-text", sizes.value)}>
            {value}
          </Num>
          {unit ? <Aside className={sizes.unit}>{unit}</Aside> : null}
          {caption && sizes.isDense ? <Aside className="text-12">{caption}</Aside> : null}
        </View>
        <Aside className="font-medium text-12">{label}</Aside>
        {caption && !sizes.isDense ? <Aside className="text-12">{caption}</Aside> : null}
        {badge ? (
          <Chip
            size="small"
            label={badge.text}
            color={BADGE_COLORS[badge.status] ?? "default"}
            className="mt-4 self-start"
          />
        ) : null}
        {children}
      </View>
    </>
  );
  return onPress ? (
    <Pressable feedback="native" disabled={disabled} onPress={onPress} className={look}>
      {content}
    </Pressable>
  ) : (
    <View className={look}>{content}</View>
  );
}

const Aside = ({ className, children }: { className: string; children: string }) => (
  <Text tone="secondary" numberOfLines={1} className={className}>
    {children}
  </Text>
);
