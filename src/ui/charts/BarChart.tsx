import Svg, { Rect, Text as SvgText } from "react-native-svg";
import { isRtlLayout } from "@/platform/text/layout-direction";
import { LATIN_FONT_BY_WEIGHT } from "../theme/fonts";
import { barsOf, labelRoom, type Slot, VALUE_SIZE } from "./bars";
import { ChartAxisLabel } from "./ChartAxisLabel";
import { ChartPlace } from "./ChartPlace";
import { type ChartValue, endsOf, numberOf, shownLabels } from "./scale";
import { useChartColors } from "./use-chart-colors";

export interface BarChartProps {
  /** One for each bar. If they don't all fit side by side, only some are shown. */
  labels?: readonly (string | number)[];
  /** What is no number counts as 0. */
  values?: readonly ChartValue[];
  /** "accent2" swaps the colours of the bars and of the highlighted one. */
  tint?: "accent" | "accent2";
  outlined?: boolean;
  height?: number;
  /** This bar is highlighted, and labelled with its value. */
  highlightIndex?: number;
  /** Without it the highlighted bar has no value above it. */
  format?: (value: number) => string;
  accessibilityLabel?: string;
}

const NONE: readonly never[] = [];
/** Coordinates count from the left in every language. */
const LEFT_TO_RIGHT = { direction: "ltr" } as const;
const DIGIT_WIDTH = 7;

interface HighlightProps {
  slot: Slot;
  text: string;
  width: number;
  color: string;
}

/** The value above the highlighted bar. At the edges of the chart it is moved inwards. */
function HighlightedValue({ slot, text, width, color }: HighlightProps) {
  const half = (text.length * DIGIT_WIDTH) / 2;
  return (
    <SvgText
      x={Math.max(half, Math.min(slot.center, width - half))}
      y={slot.valueLine}
      textAnchor="middle"
      fontSize={VALUE_SIZE}
      fontWeight="600"
      fontFamily={LATIN_FONT_BY_WEIGHT[600]}
      fill={color}
    >
      {text}
    </SvgText>
  );
}

type DrawingProps = Required<Pick<BarChartProps, "labels" | "values" | "tint" | "outlined" | "height">> &
  Pick<BarChartProps, "highlightIndex" | "format"> & { width: number };

function Drawing({ labels, values, tint, outlined, height, width, highlightIndex, format }: DrawingProps) {
  const colors = useChartColors();
  const isSecond = tint === "accent2";
  const [base, highlight] = isSecond
    ? [colors.secondary, colors.primary]
    : [colors.primary, colors.secondary];
  const soft = isSecond ? colors.secondarySoft : colors.primarySoft;
  const slots = barsOf(values, {
    width,
    height,
    outlined,
    hasValueLine: format !== undefined,
    rightToLeft: isRtlLayout,
  });
  const labelled = Math.min(labels.length, slots.length);
  const highlighted = highlightIndex === undefined ? undefined : slots[highlightIndex];
  return (
    <>
      <Svg width={width} height={height} style={LEFT_TO_RIGHT}>
        {slots.map(({ bar }, index) =>
          bar.height > 0 ? (
            <Rect
              key={index}
              {...bar}
              rx={outlined ? 6 : 4}
              fill={outlined ? soft : index === highlightIndex ? highlight : base}
              stroke={outlined ? base : undefined}
              strokeWidth={outlined ? 1.5 : undefined}
            />
          ) : null,
        )}
        {format && highlighted ? (
          <HighlightedValue
            slot={highlighted}
            text={format(highlighted.value)}
            width={width}
            color={colors.ink}
          />
        ) : null}
      </Svg>
      {shownLabels(labelled, labelRoom(slots.length, width)).map((index) => (
        <ChartAxisLabel
          key={index}
          centerX={slots[index]?.center ?? 0}
          chartWidth={width}
          bottom={1}
          color={colors.text}
        >
          {String(labels[index])}
        </ChartAxisLabel>
      ))}
    </>
  );
}

/**
 * A bar chart with a row of labels, as wide as its container. In right-to-left layouts the first bar is at the right.
 */
export function BarChart({
  labels = NONE,
  values = NONE,
  tint = "accent",
  outlined = false,
  height = 160,
  highlightIndex,
  format,
  accessibilityLabel,
}: BarChartProps) {
  return (
    <ChartPlace
      height={height}
      accessibilityLabel={accessibilityLabel}
      said={endsOf(
        labels,
        values.map((value) => numberOf(value) ?? 0),
        format ?? String,
      )}
    >
      {(width) => (
        <Drawing
          labels={labels}
          values={values}
          tint={tint}
          outlined={outlined}
          height={height}
          width={width}
          highlightIndex={highlightIndex}
          format={format}
        />
      )}
    </ChartPlace>
  );
}
