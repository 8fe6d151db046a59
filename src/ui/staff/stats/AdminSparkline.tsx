import { useState } from "react";
import { View } from "react-native";
import Svg, { Circle, Path, Rect } from "react-native-svg";
import { areaPath, linePath } from "../../charts/chart-path";
import { type ChartValue, numberOf } from "../../charts/scale";
import { type ChartPalette, useChartColors } from "../../charts/use-chart-colors";
import { withAlpha } from "../../theme/color-math";
import type { Tint } from "./tint-classes";

interface AdminSparklineProps {
  data?: readonly ChartValue[] | null;
  zeroBased?: boolean;
  tint?: Tint;
  height?: number;
  variant?: "line" | "bar";
}

const DOT_RADIUS = 2.5;

function colorsFor(tint: Tint, colors: ChartPalette) {
  if (tint === "accent2") return { line: colors.secondary, soft: colors.secondarySoft };
  if (tint === "neutral") return { line: colors.neutral, soft: withAlpha(colors.neutral, 0.16) };
  return { line: colors.primary, soft: colors.primarySoft };
}

/** The height of a value above the chart's foot. */
function risesOf(numbers: readonly number[], height: number, fromZero: boolean, isBar: boolean) {
  const smallest = Math.min(...numbers);
  const low = fromZero ? Math.min(0, smallest) : smallest;
  const span = Math.max(...numbers) - low || 1;
  const padding = isBar ? 0 : span * 0.1;
  return (value: number) => ((value - low + padding) / (span + 2 * padding)) * height;
}

/** A small chart without axes. Fewer than two numbers make none. */
export function AdminSparkline({
  data,
  zeroBased = true,
  tint = "accent",
  height = 40,
  variant = "line",
}: AdminSparklineProps) {
  const colors = colorsFor(tint, useChartColors());
  const [width, setWidth] = useState(0);
  const values = (data ?? []).map(numberOf);
  const numbers = values.filter((value) => value !== null);
  if (numbers.length < 2) return null;

  const isBar = variant === "bar";
  const riseOf = risesOf(numbers, height, isBar || zeroBased, isBar);
  const drawBars = () => {
    const slot = width / values.length;
    return values.map((value, index) => {
      const rise = value === null ? 0 : Math.max(2, riseOf(value));
      return (
        <Rect
          key={index}
          x={(index + 0.14) * slot}
          y={height - rise}
          width={slot * 0.72}
          height={rise}
          rx={3}
          fill={index === values.length - 1 ? colors.line : colors.soft}
        />
      );
    });
  };
  const drawLine = () => {
    // Leaves room for half of the dot at the end.
    const step = (width - DOT_RADIUS) / (values.length - 1);
    const places = values.flatMap((value, index) =>
      value === null ? [] : [{ x: index * step, y: height - riseOf(value) }],
    );
    const last = places.at(-1);
    return (
      <>
        <Path d={areaPath(places, height)} fill={colors.line} fillOpacity={0.12} />
        <Path
          d={linePath(places)}
          stroke={colors.line}
          strokeWidth={2}
          strokeLinejoin="round"
          strokeLinecap="round"
          fill="none"
        />
        {last ? <Circle cx={last.x} cy={last.y} r={DOT_RADIUS} fill={colors.line} /> : null}
      </>
    );
  };

  return (
    <View
      className="w-full"
      style={{ height }}
      onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
    >
      {width > 0 ? (
        <Svg width={width} height={height}>
          {isBar ? drawBars() : drawLine()}
        </Svg>
      ) : null}
    </View>
  );
}
