const DECIMAL = /^[+-]?(\d+\.?\d*|\.\d+)(e[+-]?\d+)?$/i;

/**
 * A record's value as a number; null if it is none. Null and blank text read as 0: the server sends them for "nothing".
 * A list, a flag or "12 kg" is no number.
 */
export function numberBlankAsZero(value: unknown): number | null {
  if (typeof value === "number") return Number.isFinite(value) ? value : null;
  if (value === null) return 0;
  if (typeof value !== "string") return null;
  const text = value.trim();
  if (text === "") return 0;
  const number = DECIMAL.test(text) ? Number(text) : Number.NaN;
  return Number.isFinite(number) ? number : null;
}

export const numberOrZero = (value: unknown): number => numberBlankAsZero(value) ?? 0;

/** Like `numberBlankAsZero`, for rules where null and blank text mean that nothing was entered. */
export const enteredNumber = (value: unknown): number | null =>
  value === null || (typeof value === "string" && value.trim() === "") ? null : numberBlankAsZero(value);

/** The nearest value with that many decimals, halves upward: 2.5 gives 3 and -2.5 gives -2. */
export function roundTo(value: number, decimals = 0): number {
  const factor = 10 ** decimals;
  // 1.005 × 100 is a hair below 100.5, and people expect 1.01.
  const scaled = decimals === 0 ? value : Number((value * factor).toPrecision(15));
  return Math.round(scaled) / factor + 0;
}

export const clamp = (value: number, least: number, most: number): number =>
  Math.min(most, Math.max(least, value));

/** "07": as clocks and dates write numbers. */
export const twoDigits = (value: number): string => String(value).padStart(2, "0");

/**
 * Parses a typed number whose digits and separators the field has already normalised. Null for an empty text as well as
 * for an unreadable one: a caller that would clear a value has to check the text itself. A second point or too many
 * decimals is unreadable, else "1,500" would become 1.5.
 */
export function parseTyped(text: string, decimals: number): number | null {
  const [, whole = "", point = "", fraction = ""] = /^-?(\d*)(\.?)(\d*)$/.exec(text.trim()) ?? [];
  if (whole + fraction === "" || fraction.length > decimals || (point && decimals === 0)) return null;
  return Number(text) + 0;
}

/** What a field makes of "12,000" and "12.000": it turns every separator into a point. */
const GROUPED = /^[1-9]\d{0,2}(\.\d{3})+$/;

/** A typed number without its thousands separators, for figures that nobody types with three decimals. */
export const withoutGrouping = (text: string): string =>
  GROUPED.test(text) ? text.replaceAll(".", "") : text;

/**
 * Whether a text is no number, such as "1.2.5"; saved, it would become 0. Any number of decimals is fine: 50 pounds are
 * 22.6796 kilograms. So is a weight below 0, which is taken off by a machine or a band.
 */
export const isUnreadable = (value: string | number): boolean => {
  const text = String(value).trim();
  return text !== "" && parseTyped(text, Number.POSITIVE_INFINITY) === null;
};

/** The number in a field: null if it is empty, undefined if it is invalid or negative. */
export function typedFigure(text: string, decimals = 3): number | null | undefined {
  if (text.trim() === "") return null;
  const number = parseTyped(text, decimals);
  return number !== null && number >= 0 ? number : undefined;
}

/** Like `typedFigure`, for a weight or a girth, where 0 is invalid, too. */
export function typedMeasure(text: string): number | null | undefined {
  const figure = typedFigure(text);
  return figure === 0 ? undefined : figure;
}
