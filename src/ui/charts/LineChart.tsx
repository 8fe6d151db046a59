import Svg, { Line, Path, Text as SvgText } from "react-native-svg";
import { isRtlLayout } from "@/platform/text/layout-direction";
import { LATIN_FONT_BY_WEIGHT } from "../theme/fonts";
import { ChartAxisLabel } from "./ChartAxisLabel";
import { ChartPlace } from "./ChartPlace";
import { areaPath, circlesPath, linePath, type Place } from "./chart-path";
import {
  type ChartValue,
  endsOf,
  numberOf,
  numbersIn,
  ownRange,
  type Range,
  type Scale,
  scaleFor,
  shownLabels,
} from "./scale";
import { type ChartPalette, useChartColors } from "./use-chart-colors";

export interface LineChartSeries {
  /** One for each label; what is no number is a gap, which the line bridges. */
  values: readonly ChartValue[];
  color?: string;
  /** Any name but "y" gives the line a range of its own. */
  axis?: string;
  showPoints?: boolean;
  strokeWidth?: number;
  dashed?: boolean;
  emphasizeLast?: boolean;
}

export interface LineChartProps {
  labels?: readonly (string | number)[];
  series?: readonly LineChartSeries[];
  height?: number;
  showPoints?: boolean;
  /** Tints the area under the first line. */
  fillArea?: boolean;
  /** Formats the value of a grid line, which is round already: rounded again, two lines could get the same label. */
  formatValue?: (value: number) => string;
  /** Formats a value for screen readers, if that takes more than the scale shows. */
  sayValue?: (value: number) => string;
  accessibilityLabel?: string;
  yMin?: number;
  yMax?: number;
  hideYAxis?: boolean;
}

const TOP = 10;
const BOTTOM = 20;
const SIDE = 8;
const LABELLED_SIDE = 34;
const LABEL_GAP = 6;
/** The label at the right edge is moved inwards by this much, towards its neighbour. */
const INWARDS = 24;
const LABEL_SIZE = 12;
const DIGIT_WIDTH = 7;
const POINT_WIDTH = 8;
// Otherwise `textAnchor="end"` would mean the left side in Arabic.
const LEFT_TO_RIGHT = { direction: "ltr" } as const;

const defaultColors = (colors: ChartPalette) => [
  colors.primary,
  colors.secondary,
  colors.series3,
  colors.series4,
  colors.series5,
];

const isOnMainAxis = ({ axis }: LineChartSeries) => !axis || axis === "y";

/** The plot's position, and the mapping from values to coordinates. */
function plotOf(width: number, height: number, left: number, labelCount: number) {
  const plotWidth = Math.max(0, width - left - SIDE);
  const plotHeight = height - TOP - BOTTOM;
  const ground = TOP + plotHeight;
  const x = (index: number) => {
    const share = labelCount > 1 ? index / (labelCount - 1) : 0.5;
    return left + (isRtlLayout ? 1 - share : share) * plotWidth;
  };
  const y = (value: number, { min, max }: Range) => ground - ((value - min) / (max - min || 1)) * plotHeight;
  return { left, plotWidth, right: left + plotWidth, ground, x, y };
}

type Plot = ReturnType<typeof plotOf>;

interface SeriesProps {
  series: LineChartSeries;
  plot: Plot;
  range: Range;
  color: string;
  surface: string;
  filled: boolean;
  showPoints: boolean;
}

function SeriesLine({ series, plot, range, color, surface, filled, showPoints }: SeriesProps) {
  const places: Place[] = series.values.flatMap((entry, index) => {
    const value = numberOf(entry);
    return value === null ? [] : [{ x: plot.x(index), y: plot.y(value, range) }];
  });
  if (places.length === 0) return null;
  const others = series.emphasizeLast ? places.slice(0, -1) : places;
  // No circles if they would touch: with a year of days they would hide the line.
  const plain = places.length * POINT_WIDTH <= plot.plotWidth ? others : [];
  const emphasized = series.emphasizeLast ? places.slice(-1) : [];
  const points = circlesPath(plain, 3) + circlesPath(emphasized, 5);
  return (
    <>
      {filled ? <Path d={areaPath(places, plot.ground)} fill={color} fillOpacity={0.12} /> : null}
      <Path
        d={linePath(places)}
        stroke={color}
        strokeWidth={series.strokeWidth ?? 2}
        strokeDasharray={series.dashed ? "5,4" : undefined}
        strokeLinejoin="round"
        strokeLinecap="round"
        fill="none"
      />
      {points && (series.showPoints ?? showPoints) ? (
        <Path d={points} fill={surface} stroke={color} strokeWidth={2} />
      ) : null}
    </>
  );
}

interface GridProps {
  scale: Scale;
  tickLabels: readonly string[];
  plot: Plot;
  colors: ChartPalette;
}

function Grid({ scale, tickLabels, plot, colors }: GridProps) {
  return scale.ticks.map((tick, index) => {
    const y = plot.y(tick, scale);
    return [
      <Line
        key={`line ${tick}`}
        x1={plot.left}
        x2={plot.right}
        y1={y}
        y2={y}
        stroke={colors.grid}
        strokeWidth={1}
      />,
      tickLabels[index] === undefined ? null : (
        <SvgText
          key={`label ${tick}`}
          x={plot.left - LABEL_GAP}
          // The lowest one stands a little higher, clear of the labels under the plot.
          y={Math.min(y + 4, plot.ground)}
          textAnchor="end"
          fontSize={LABEL_SIZE}
          fontFamily={LATIN_FONT_BY_WEIGHT[500]}
          fill={colors.text}
        >
          {tickLabels[index]}
        </SvgText>
      ),
    ];
  });
}

type DrawingProps = Required<Omit<LineChartProps, "accessibilityLabel" | "sayValue" | "yMin" | "yMax">> &
  Pick<LineChartProps, "yMin" | "yMax"> & { width: number };

function Drawing({
  labels,
  series,
  width,
  height,
  showPoints,
  fillArea,
  formatValue,
  yMin,
  yMax,
  hideYAxis,
}: DrawingProps) {
  const colors = useChartColors();
  const mainValues = series.filter(isOnMainAxis).flatMap(({ values }) => numbersIn(values));
  const scale = scaleFor(mainValues, { yMin, yMax });
  const tickLabels = hideYAxis ? [] : scale.ticks.map(formatValue);
  // Makes room for long labels, which would be cut off.
  const longest = Math.max(0, ...tickLabels.map((label) => label.length));
  const left = hideYAxis ? SIDE : Math.max(LABELLED_SIDE, longest * DIGIT_WIDTH + LABEL_GAP);
  const plot = plotOf(width, height, left, labels.length);
  const palette = defaultColors(colors);

  return (
    <>
      <Svg width={width} height={height} style={LEFT_TO_RIGHT}>
        <Grid scale={scale} tickLabels={tickLabels} plot={plot} colors={colors} />
        {series.map((one, index) => (
          <SeriesLine
            key={index}
            series={one}
            plot={plot}
            range={isOnMainAxis(one) ? scale : ownRange(numbersIn(one.values))}
            color={one.color ?? palette[index % palette.length] ?? colors.primary}
            surface={colors.surface}
            filled={fillArea && index === 0}
            showPoints={showPoints}
          />
        ))}
      </Svg>
      {shownLabels(labels.length, plot.plotWidth - INWARDS).map((index) => (
        <ChartAxisLabel key={index} centerX={plot.x(index)} chartWidth={width} bottom={2} color={colors.text}>
          {String(labels[index])}
        </ChartAxisLabel>
      ))}
    </>
  );
}

const NONE: readonly never[] = [];

/** A line chart with a row of labels, as wide as its container. */
export function LineChart({
  labels = NONE,
  series = NONE,
  height = 180,
  showPoints = true,
  fillArea = true,
  formatValue = String,
  sayValue = formatValue,
  accessibilityLabel,
  yMin,
  yMax,
  hideYAxis = false,
}: LineChartProps) {
  return (
    <ChartPlace
      height={height}
      accessibilityLabel={accessibilityLabel}
      said={endsOf(labels, series[0]?.values ?? NONE, sayValue)}
    >
      {(width) => (
        <Drawing
          labels={labels}
          series={series}
          width={width}
          height={height}
          showPoints={showPoints}
          fillArea={fillArea}
          formatValue={formatValue}
          yMin={yMin}
          yMax={yMax}
          hideYAxis={hideYAxis}
        />
      )}
    </ChartPlace>
  );
}
