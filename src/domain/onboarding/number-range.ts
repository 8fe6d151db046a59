/** The numbers from start to end in even steps, to one decimal; the end only where it lies on a step. */
export function numberRange(start: number, end: number, step = 1): number[] {
  const count = Math.max(0, Math.floor((end - start) / step) + 1);
  // Multiplied, since repeated addition would accumulate rounding errors.
  return Array.from({ length: count }, (_, index) => Math.round((start + index * step) * 10) / 10);
}

/** The numbers with one more in its place, unless it is among them. */
export const withNumber = (numbers: readonly number[], one: number | undefined): readonly number[] =>
  one === undefined || numbers.includes(one) ? numbers : [...numbers, one].sort((a, b) => a - b);
