export const LEAST_SCALE = 0.6;
const STEP = 0.9;

/** Whether a title fits into this many lines without breaking a word. */
export function fits(lines: readonly string[], mostLines: number): boolean {
  if (lines.length > mostLines) return false;
  return lines.every((line, index) => {
    const next = lines[index + 1];
    return next === undefined || /[\s-]$/.test(line) || /^\s/.test(next);
  });
}

export const smaller = (scale: number): number => Math.max(LEAST_SCALE, scale * STEP);

/** The two digits of a poster's number. */
export function posterDigits(value: unknown): string {
  const number = Number(value);
  return String(Math.min(99, Math.max(0, Math.trunc(Number.isNaN(number) ? 0 : number)))).padStart(2, "0");
}
