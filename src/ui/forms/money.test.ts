import type { LanguageCode } from "@/i18n/translate";
import { formatMoney } from "./money";

const plainSpaces = (text: string) =>
  text.replace(/[\u00A0\u202F]/g, " ").replace(/[\u200E\u200F\u061C]/g, "");

test.each<[unknown, LanguageCode | undefined, string | undefined, string]>([
  [1234.5, undefined, undefined, "€1,234.50"],
  ["1234.5", "de", "eur", "1.234,50 €"],
  [1234.56, "en", "JPY", "JP¥1,235"],
  [12, "en", "KWD", "KWD 12.000"],
  [12.345, "de", "BHD", "12,345 BHD"],
  [1500.4, "de", "IQD", "1,500 د.ع."],
  ["free", "en", "", "€0.00"],
  [Number.NaN, "en", undefined, "€0.00"],
  [1234.5, "en", "euro", "EURO 1,234.5"],
])("%p in %p and %p is %p", (amount, language, currency, expected) =>
  expect(plainSpaces(formatMoney(amount, language, currency))).toBe(expected),
);
