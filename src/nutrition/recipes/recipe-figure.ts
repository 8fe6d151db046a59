import { numberBlankAsZero, roundTo } from "@/domain/numbers";

/** A recipe's figure, rounded for display; null if it is no number. */
export function recipeFigure(value: unknown): number | null {
  const number = numberBlankAsZero(value);
  return number === null ? null : roundTo(number);
}
