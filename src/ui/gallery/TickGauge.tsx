import { type ReactNode, useState } from "react";
import { View } from "react-native";
import Svg, { Line } from "react-native-svg";
import { isRtlLayout } from "@/platform/text/layout-direction";
import { SizedText } from "../SizedText";
import { Text } from "../Text";
import { TABULAR_NUMS } from "../tabular-nums";
import { NATIVE_THEMED } from "../theme/palettes";
import { useAppTheme } from "../theme/ThemeProvider";
import { schemeOf } from "../theme/tokens";
import { useCountUpProgress } from "../use-count-up";
import { filledTicks, GAUGE_SIDE, TICKS, tickLine } from "./ticks";

const MEDIUM = { widest: 190, tick: 19, value: 34 };
const SIZES = {
  sm: { widest: 132, tick: 16, value: 28 },
  md: MEDIUM,
  lg: { widest: 300, tick: 22, value: 46 },
};

export interface TickGaugeProps {
  /** 0 to 1. */
  ratio?: number;
  value?: string;
  label?: string;
  icon?: ReactNode;
  size?: keyof typeof SIZES;
  fill?: string;
  track?: string;
  loading?: boolean;
  /** Milliseconds in which it fills up. */
  duration?: number;
  maxSize?: number;
  valueSize?: number;
  /** In place of icon, value and label. */
  center?: ReactNode;
  className?: string;
  accessibilityLabel?: string;
}

/** An open ring of ticks that fills up around a figure. */
export function TickGauge({
  ratio = 0,
  value,
  label,
  icon,
  size = "md",
  fill,
  track,
  loading = false,
  duration,
  maxSize,
  valueSize,
  center,
  className,
  accessibilityLabel,
}: TickGaugeProps) {
  const { palette, isDark } = useAppTheme();
  const [width, setWidth] = useState<number | null>(null);
  const progress = useCountUpProgress(duration);
  const sizes = SIZES[size] ?? MEDIUM;
  const widest = maxSize ?? sizes.widest;
  const side = Math.min(width ?? widest, widest);
  const stroke = (Math.max(3, side * 0.03) * GAUGE_SIDE) / side;

  const filled = loading ? 0 : filledTicks(ratio, progress);
  const colorOf = (index: number) =>
    (isRtlLayout ? TICKS - 1 - index : index) < filled
      ? (fill ?? palette.primary)
      : (track ?? NATIVE_THEMED[schemeOf(isDark)]["surface-tonal"]);
  return (
    <View
      onLayout={({ nativeEvent }) => setWidth(Math.round(nativeEvent.layout.width))}
      className={className}
      // What follows moves up into the opening of the ring.
      style={{ width: "100%", alignItems: "center", marginBottom: -0.15 * (width ?? widest) }}
    >
      <View
        accessible={Boolean(accessibilityLabel)}
        accessibilityRole={accessibilityLabel ? "image" : undefined}
        accessibilityLabel={accessibilityLabel}
        className="items-center justify-center"
        style={{ width: side, height: side }}
      >
        <Svg
          width={side}
          height={side}
          viewBox={`0 0 ${GAUGE_SIDE} ${GAUGE_SIDE}`}
          style={{ position: "absolute" }}
        >
          {Array.from({ length: TICKS }, (_, index) => (
            <Line
              key={index}
              {...tickLine(index, sizes.tick)}
              stroke={colorOf(index)}
              strokeWidth={stroke}
              strokeLinecap="round"
            />
          ))}
        </Svg>
        {center ?? (
          <View className="items-center gap-2 pb-12">
            {icon}
            <GaugeValue text={loading ? null : value} size={valueSize ?? sizes.value} color={palette.text} />
            {label ? (
              <Text tone="secondary" className="text-center font-medium text-12">
                {label}
              </Text>
            ) : null}
          </View>
        )}
      </View>
    </View>
  );
}

/** Without a text it is transparent, but keeps its space. */
const GaugeValue = ({ text, size, color }: { text?: string | null; size: number; color: string }) => (
  <SizedText
    size={size}
    weight={600}
    style={[
      { lineHeight: Math.round(size * 1.05), letterSpacing: -0.5, writingDirection: "ltr" },
      TABULAR_NUMS,
      { color: text === null ? "transparent" : color },
    ]}
  >
    {text ?? "—"}
  </SizedText>
);
