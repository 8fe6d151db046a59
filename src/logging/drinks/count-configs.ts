import { mlToLiters } from "@/domain/day/drinks";
import { clamp, enteredNumber, numberOrZero } from "@/domain/numbers";

/** What the dialog counts: drinks in millilitres, coffee in cups. */
export type CountId = "water" | "coffee";

interface CountConfig {
  step: number;
  defaultAmount: number;
  min: number;
  max: number;
}

export const LOG_COUNT_CONFIGS: Readonly<Record<CountId, CountConfig>> = {
  water: { step: 250, defaultAmount: 250, min: 50, max: 1000 },
  coffee: { step: 1, defaultAmount: 1, min: 1, max: 10 },
};

export const WATER_AMOUNT_PRESETS_ML = [150, 250, 330, 500] as const;

/** Limits a typed or stepped amount to what one entry may hold. */
export function boundedAmount(countId: CountId, amount: unknown): number {
  const { min, max } = LOG_COUNT_CONFIGS[countId];
  return clamp(enteredNumber(amount) ?? min, min, max);
}

/** The dialog's amount in the unit of the day: litres or cups. */
export const countAmountToDelta = (countId: CountId, amount: unknown): number =>
  countId === "water" ? mlToLiters(amount) : numberOrZero(amount);
