import type { ReactNode } from "react";
import { View } from "react-native";
import { cn } from "../../cn";
import { groupedNumber } from "../../grouped-number";
import { Icon } from "../../Icon";
import type { IconName } from "../../icon-names";
import { useSpokenFigures } from "../../spoken-figures";
import { Text } from "../../Text";
import { GLASS_SURFACE_CLASSES } from "../glass-classes";

export interface StatCardProps {
  icon?: IconName;
  label: string;
  /** A text has to be localised already; a number is formatted by `groupedNumber`. */
  value: ReactNode;
  /** By how many percent it has changed. */
  trend?: number;
  hint?: string;
  valueClassName?: string;
}

function Trend({ percent }: { percent: number }) {
  const isDown = percent < 0;
  return (
    <Text tone="inherit" className={isDown ? "text-12 text-danger" : "text-12 text-success-letters"}>
      {/* The direction mark keeps the sign before the figure in Arabic. */}
      {`\u200e${isDown ? "" : "+"}${percent}%`}
    </Text>
  );
}

/** A figure that shares its row with others, in a `StatGrid`. */
export function StatCard({ icon, label, value, trend, hint, valueClassName }: StatCardProps) {
  const say = useSpokenFigures();
  const grouped = typeof value === "number" ? groupedNumber(value) : undefined;
  const hasTrend = trend !== undefined;
  return (
    <View className={cn("min-w-0 grow basis-[47%] p-14", GLASS_SURFACE_CLASSES)}>
      <View className="flex-row items-center gap-6">
        {icon ? <Icon n={icon} s={14} className="text-m-muted" /> : null}
        <Text
          numberOfLines={1}
          adjustsFontSizeToFit
          minimumFontScale={0.8}
          className="min-w-0 flex-1 text-12 text-m-muted"
        >
          {label}
        </Text>
      </View>
      <Text
        numberOfLines={1}
        adjustsFontSizeToFit
        minimumFontScale={0.6}
        accessibilityLabel={grouped && say(grouped)}
        className={cn("mt-8 font-semibold text-20 text-m-text", valueClassName)}
        style={{ letterSpacing: -0.5 }}
      >
        {grouped ?? value}
      </Text>
      {hasTrend || hint ? (
        <Text numberOfLines={2} className="mt-4 text-12 text-m-muted">
          {hasTrend ? <Trend percent={trend} /> : null}
          {hasTrend && hint ? "  " : null}
          {hint}
        </Text>
      ) : null}
    </View>
  );
}
