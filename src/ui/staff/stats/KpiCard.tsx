import { View } from "react-native";
import type { ChartValue } from "../../charts/scale";
import { cn } from "../../cn";
import { groupedNumber } from "../../grouped-number";
import { Icon } from "../../Icon";
import type { IconName } from "../../icon-names";
import { Num } from "../../Num";
import { Paper } from "../../Paper";
import { useSpokenFigures } from "../../spoken-figures";
import { Text } from "../../Text";
import { AdminSparkline } from "./AdminSparkline";
import { ChangeChip } from "./ChangeChip";
import { type Tint, tintClasses } from "./tint-classes";

interface KpiCardProps {
  icon: IconName;
  label: string;
  value: number | string | null | undefined;
  /** The change in percent, already rounded. */
  delta?: number | null;
  series?: readonly ChartValue[] | null;
  zeroBased?: boolean;
  tint?: Tint;
  /** The whole card takes the tint's colour. */
  tinted?: boolean;
}

const LONGEST_LARGE = 10;
// Keeps the line's height, so that cards side by side stay aligned.
const NO_VALUE = "\u00A0";

const isFigure = (value: KpiCardProps["value"]) => typeof value === "number" || /^\d+$/.test(value ?? "");

export const kpiText = (value: KpiCardProps["value"]): string =>
  isFigure(value) ? groupedNumber(Number(value)) : String(value ?? "");

export function KpiCard({
  icon,
  label,
  value,
  delta,
  series,
  zeroBased = true,
  tint = "accent",
  tinted = false,
}: KpiCardProps) {
  const tints = tintClasses(tint);
  const text = kpiText(value);
  const say = useSpokenFigures();
  return (
    <Paper className={cn("gap-10 p-16", tinted && tints.container)}>
      <View className="flex-row items-center justify-between gap-8">
        <View
          className={cn(
            "h-32 w-32 items-center justify-center rounded-8",
            tinted ? "bg-surface" : tints.container,
          )}
        >
          <Icon n={icon} s={17} className={tinted ? "text-ink" : tints.icon} />
        </View>
        {typeof delta === "number" ? <ChangeChip percent={delta} /> : null}
      </View>
      <View>
        <Num
          numberOfLines={1}
          adjustsFontSizeToFit
          minimumFontScale={0.6}
          accessibilityLabel={isFigure(value) ? say(text) : undefined}
          className={cn("font-semibold", text.length > LONGEST_LARGE ? "text-16" : "text-24")}
        >
          {text || NO_VALUE}
        </Num>
        <Text numberOfLines={1} adjustsFontSizeToFit minimumFontScale={0.8} className="text-13 text-ink-2">
          {label}
        </Text>
      </View>
      {series ? <AdminSparkline data={series} zeroBased={zeroBased} tint={tint} /> : null}
    </Paper>
  );
}
