import { roundTo } from "../numbers";
import { type AmountUnit, convertAmountBetweenUnits, stepForUnit } from "./food-amounts";
import type { Food } from "./records";

/** The amount after a change of its unit, as text: the same weight, or a first step if there was none. */
export function amountInUnit(
  amount: number | null,
  from: AmountUnit,
  to: AmountUnit,
  food: Food | null | undefined,
): string {
  return String(convertAmountBetweenUnits(amount, from, to, food) || stepForUnit(to));
}

/** One step up or down, rounded against floating-point errors. */
export const steppedAmount = (amount: number | null, unit: AmountUnit, direction: 1 | -1): number =>
  roundTo((amount ?? 0) + direction * stepForUnit(unit), 2);
