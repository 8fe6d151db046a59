import { numberBlankAsZero, parseTyped } from "../numbers";

const MOST_DECIMALS = 2;

/**
 * The number in a field for an amount or a nutrition value: 0 if it is empty, null if it is invalid. An unedited stored
 * number is valid even with more decimals than can be typed.
 */
export function typedAmount(text: string, stored?: string): number | null {
  if (text.trim() === "") return 0;
  const value = text === stored ? numberBlankAsZero(text) : parseTyped(text, MOST_DECIMALS);
  return value !== null && value >= 0 ? value : null;
}
