import { numberOrNull, parseTyped } from "../numbers";

const MOST_DECIMALS = 2;

/**
 * What a typed amount or nutrition value says; 0 for an empty field, null when the field has to be marked. A stored
 * number may have more decimals than a typed one: it counts until someone types over it.
 */
export function typedAmount(text: string, stored?: string): number | null {
  if (text.trim() === "") return 0;
  const value = text === stored ? numberOrNull(text) : parseTyped(text, MOST_DECIMALS);
  return value !== null && value >= 0 ? value : null;
}
