export interface Range {
  readonly min: number;
  readonly max: number;
}

export interface Scale extends Range {
  readonly ticks: readonly number[];
}

/** A chart's value. Texts are numbers as forms store them. */
export type ChartValue = number | string | null | undefined;

/** The value as a number, or null for a gap. An empty text is a gap too, not 0. */
export function numberOf(value: ChartValue): number | null {
  if (value === null || value === undefined || value === "") return null;
  const number = Number(value);
  return Number.isFinite(number) ? number : null;
}

export const numbersIn = (values: readonly ChartValue[]): number[] =>
  values.map(numberOf).filter((value) => value !== null);

/** The first and the last value, each with its label: read out after a chart's title. */
export function endsOf(
  labels: readonly (string | number)[],
  values: readonly ChartValue[],
  format: (value: number) => string,
): string {
  const known = values.flatMap((value, index) => (numberOf(value) === null ? [] : [index]));
  const ends = new Set([...known.slice(0, 1), ...known.slice(-1)]);
  return [...ends]
    .map((index) => `${labels[index] ?? ""} ${format(Number(values[index]))}`.trim())
    .join(", ");
}

const LABEL_DECIMALS = 10_000;
const round = (value: number) => Math.round(value * LABEL_DECIMALS) / LABEL_DECIMALS;

/**
 * Whether the values count as equal: they may differ from their average by a rounding error, and labels have four
 * decimals at most.
 */
const isFlat = (low: number, high: number): boolean =>
  high - low <= Math.max(4 / LABEL_DECIMALS, Math.abs(high) * 1e-9);

function extentOf(values: readonly number[]): [low: number, high: number] {
  let [low = 0] = values;
  let high = low;
  for (const value of values) {
    if (value < low) low = value;
    if (value > high) high = value;
  }
  return [low, high];
}

/** The step is a "round" number: 1, 2 or 5 times a power of ten. */
function stepFor(low: number, high: number): number {
  const rough = (high - low) / 4;
  const magnitude = 10 ** Math.floor(Math.log10(rough));
  const normalised = rough / magnitude;
  return magnitude * ([1, 2, 5].find((factor) => normalised <= factor) ?? 10);
}

/** The range of a chart and its grid lines. A bound that no value could lie within is ignored. */
export function scaleFor(values: readonly number[], bounds: { yMin?: number; yMax?: number } = {}): Scale {
  if (values.length === 0) return { min: 0, max: 1, ticks: [0, 1] };
  const [smallest, largest] = extentOf(values);
  let low = bounds.yMin !== undefined && bounds.yMin <= largest ? bounds.yMin : smallest;
  let high = bounds.yMax !== undefined && bounds.yMax >= smallest ? bounds.yMax : largest;
  if (low > high) [low, high] = [smallest, largest];
  if (isFlat(low, high)) [low, high] = [low - 1, high + 1];

  const step = stepFor(low, high);
  const first = Math.floor(low / step);
  const last = Math.ceil(high / step);
  return {
    min: first * step,
    max: last * step,
    ticks: Array.from({ length: last - first + 1 }, (_, index) => round((first + index) * step)),
  };
}

/** The range of a line that has an axis of its own. */
export function ownRange(values: readonly number[]): Range {
  if (values.length === 0) return { min: 0, max: 1 };
  const [low, high] = extentOf(values);
  const padding = (isFlat(low, high) ? Math.abs(high) : high - low) * 0.2 || 0.2;
  return { min: low - padding, max: high + padding };
}

const ROOM_PER_LABEL = 72;

/** Which of the labels under a chart show: as many as fit, the last one always. */
export function shownLabels(count: number, width: number): number[] {
  const fitting = Math.max(2, Math.floor(width / ROOM_PER_LABEL));
  const stride = Math.max(1, Math.ceil(count / fitting));
  const last = count - 1;
  return Array.from({ length: count }, (_, index) => index).filter(
    (index) => index === last || (index % stride === 0 && last - index >= stride),
  );
}
