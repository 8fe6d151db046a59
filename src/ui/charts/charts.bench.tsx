import { View } from "react-native";
import { Case } from "../workbench/Case";
import { BarChart, type BarChartProps } from "./BarChart";
import { LineChart, type LineChartProps } from "./LineChart";
import { averageOf, YEAR } from "./samples";

const DAYS = ["1 May", "2 May", "3 May", "4 May", "5 May", "6 May", "7 May"];
const WEIGHTS = [72.9, 73.4, null, 73.1, 72.6, 72.8, 72.3];
const BY_WEEK = ["٣ مايو", "١٠ مايو", "١٧ مايو", "٢٤ مايو"];

const STATES: [string, LineChartProps][] = [
  ["weight", { labels: DAYS, series: [{ values: WEIGHTS }] }],
  [
    "four lines",
    {
      labels: DAYS,
      height: 220,
      fillArea: false,
      series: [
        { values: WEIGHTS, emphasizeLast: true },
        { values: [73, 73.1, 73.1, 73, 72.9, 72.8, 72.7], dashed: true, strokeWidth: 1.5, showPoints: false },
        { values: [24.6, null, null, 24.4, null, null, 24.1], axis: "y1" },
        { values: [18, null, null, 17.6, null, null, 17.1], axis: "y2" },
      ],
    },
  ],
  ["without value labels", { labels: DAYS, height: 170, hideYAxis: true, series: [{ values: WEIGHTS }] }],
  [
    "a year",
    {
      labels: YEAR.map((_, day) => `${day + 1}`),
      series: [
        { values: YEAR, showPoints: false },
        { values: averageOf(YEAR), dashed: true, showPoints: false },
      ],
    },
  ],
  [
    "standing still",
    { labels: DAYS, series: [{ values: DAYS.map(() => 80.1) }, { values: averageOf(DAYS.map(() => 80.1)) }] },
  ],
  ["one reading", { labels: ["1 May"], series: [{ values: [5] }] }],
  [
    "long figures",
    {
      labels: BY_WEEK,
      series: [{ values: [8200, 11400, 9800, 12650] }],
      formatValue: (value) => `${value} kg`,
    },
  ],
  [
    "long dates",
    {
      labels: ["28. Sept.", "29. Sept.", "30. Sept."],
      height: 120,
      hideYAxis: true,
      series: [{ values: [72.9, 73.4, 73.1] }],
    },
  ],
  ["no readings", { labels: DAYS, series: [{ values: [null, null] }] }],
];

const SHARES = [40, 52, 0, 61, 48, 3, 74];
const inPercent = (value: number) => `${value}%`;

const BARS: [string, BarChartProps][] = [
  ["bars", { labels: DAYS, values: SHARES, highlightIndex: 6, format: inPercent }],
  ["outlined bars", { labels: DAYS, values: SHARES, outlined: true, tint: "accent2" }],
  [
    "a year of bars",
    {
      labels: YEAR.map((_, day) => `${day + 1}`),
      values: YEAR,
      highlightIndex: YEAR.length - 1,
      format: String,
    },
  ],
];

export default function ChartsBench() {
  return (
    <>
      {STATES.map(([name, props]) => (
        <Case key={name} name={name}>
          <View className="rounded-card bg-surface p-16">
            <LineChart accessibilityLabel={name} {...props} />
          </View>
        </Case>
      ))}
      {BARS.map(([name, props]) => (
        <Case key={name} name={name}>
          <View className="rounded-card bg-surface p-16">
            <BarChart accessibilityLabel={name} {...props} />
          </View>
        </Case>
      ))}
    </>
  );
}
