const ARABIC_DIGIT = /[\u0660-\u0669]/g;
const PERSIAN_DIGIT = /[\u06F0-\u06F9]/g;
const DECIMAL_SIGN = /[\u066B\u060C,]/g;
const THOUSANDS_SIGN_OR_BLANK = /[\u066C\s]/g;

const digitFrom = (zero: number) => (digit: string) => String((digit.codePointAt(0) ?? zero) - zero);

/** A text with the digits of Arabic and Persian keyboards as "0" to "9". */
export const toWesternDigits = (value: unknown): string =>
  String(value ?? "")
    .replace(ARABIC_DIGIT, digitFrom(0x0660))
    .replace(PERSIAN_DIGIT, digitFrom(0x06f0));

/**
 * A typed number as plain number text: "١٢٫٥" and "12,5" become "12.5". Every comma is a decimal sign, the Arabic
 * one too, so "1,234.5" ends up with two points; `parseTyped` turns such a text away.
 */
export const normalizeDecimalInput = (value: unknown): string =>
  toWesternDigits(value).replace(DECIMAL_SIGN, ".").replace(THOUSANDS_SIGN_OR_BLANK, "");
