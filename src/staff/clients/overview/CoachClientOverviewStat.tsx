import { useState } from "react";
import { View } from "react-native";
import Animated, { FadeIn } from "react-native-reanimated";
import Svg, { Path } from "react-native-svg";
import { clamp } from "@/domain/numbers";
import { isRtlLayout } from "@/platform/text/layout-direction";
import { Num } from "@/ui/Num";
import { Paper } from "@/ui/Paper";
import { Text } from "@/ui/Text";
import { TREND_HEIGHT, trendPath } from "./trend-path";

interface CoachClientOverviewStatProps {
  label: string;
  value: string;
  /** At least two numbers, drawn as a line. */
  series?: readonly number[] | null;
  /** Drawn as a bar where there is no line. */
  percent?: number | null;
  lineColor: string;
  /** Whether the line's scale begins at zero. */
  isZeroBased?: boolean;
  isDashed?: boolean;
}

const APPEARING = FadeIn.duration(700);
const MIRROR = isRtlLayout ? [{ scaleX: -1 }] : [];

type TrendLineProps = Required<
  Pick<CoachClientOverviewStatProps, "lineColor" | "isZeroBased" | "isDashed">
> & {
  series: readonly number[];
};

function TrendLine({ series, lineColor, isZeroBased, isDashed }: TrendLineProps) {
  const [width, setWidth] = useState(0);
  return (
    <View
      aria-hidden
      importantForAccessibility="no-hide-descendants"
      onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
      // Not on the `Animated.View`: its entering animation would remove the transform.
      style={{ transform: MIRROR }}
    >
      {width > 0 ? (
        <Animated.View entering={APPEARING}>
          <Svg width={width} height={TREND_HEIGHT} style={{ overflow: "visible" }}>
            <Path
              d={trendPath(series, width, isZeroBased)}
              stroke={lineColor}
              strokeWidth={2.5}
              strokeLinecap="round"
              strokeDasharray={isDashed ? [6, 6] : undefined}
              fill="none"
            />
          </Svg>
        </Animated.View>
      ) : null}
    </View>
  );
}

const Bar = ({ percent, color }: { percent: number; color: string }) => (
  <View className="h-6 overflow-hidden rounded-full bg-m-action">
    <Animated.View
      entering={APPEARING}
      style={{ height: 6, borderRadius: 3, width: `${clamp(percent, 0, 100)}%`, backgroundColor: color }}
    />
  </View>
);

/** One figure of a client, with a small drawing of it. */
export function CoachClientOverviewStat({
  label,
  value,
  series,
  percent,
  lineColor,
  isZeroBased = true,
  isDashed = false,
}: CoachClientOverviewStatProps) {
  return (
    <Paper className="min-w-0 flex-1 gap-4 p-12">
      <Text numberOfLines={1} adjustsFontSizeToFit minimumFontScale={0.8} className="text-12 text-m-muted">
        {label}
      </Text>
      <Num numberOfLines={1} adjustsFontSizeToFit className="font-bold text-22">
        {value}
      </Num>
      <View className="justify-center" style={{ height: TREND_HEIGHT }}>
        {series ? (
          <TrendLine series={series} lineColor={lineColor} isZeroBased={isZeroBased} isDashed={isDashed} />
        ) : typeof percent === "number" ? (
          <Bar percent={percent} color={lineColor} />
        ) : null}
      </View>
    </Paper>
  );
}
