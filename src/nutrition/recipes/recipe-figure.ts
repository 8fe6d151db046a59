import { numberOrNull, roundTo } from "@/domain/numbers";

/** A recipe's figure as it is shown; null where it says nothing. */
export function recipeFigure(value: unknown): number | null {
  const number = numberOrNull(value);
  return number === null ? null : roundTo(number);
}
