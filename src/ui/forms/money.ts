import { toWesternDigits } from "@/i18n/digits";
import { readSavedLocale } from "@/i18n/locale";
import type { LanguageCode } from "@/i18n/translate";

/** Currencies that aren't written with two decimals. The Iraqi dinar has three by the book, but nobody uses them. */
const DECIMALS: Readonly<Record<string, number>> = {
  IQD: 0,
  JPY: 0,
  KRW: 0,
  BHD: 3,
  JOD: 3,
  KWD: 3,
  LYD: 3,
  OMR: 3,
  TND: 3,
};

/** How many decimals an amount of this currency may have. */
export const currencyDecimals = (currency?: string | null): number =>
  DECIMALS[(currency || "EUR").toUpperCase()] ?? 2;

const LOCALES: Readonly<Record<LanguageCode, string>> = {
  en: "en-IE",
  de: "de-DE",
  ar: "ar-u-nu-latn",
};

type Format = (amount: number) => string;

function makeFormat(language: LanguageCode, currency: string): Format {
  const decimals = DECIMALS[currency];
  try {
    const format = new Intl.NumberFormat(currency === "IQD" ? "ar-IQ-u-nu-latn" : LOCALES[language], {
      style: "currency",
      currency,
      minimumFractionDigits: decimals,
      maximumFractionDigits: decimals ?? 2,
    });
    return (amount) => toWesternDigits(format.format(amount));
  } catch {
    const plain = new Intl.NumberFormat("en-US", { maximumFractionDigits: 3 });
    return (amount) => `${currency} ${plain.format(amount)}`;
  }
}

const formats = new Map<string, Format>();

/** An amount with its currency, as the language writes it. What is no amount counts as 0. */
export function formatMoney(
  amount: unknown,
  language: LanguageCode = "en",
  currency?: string | null,
): string {
  const code = (currency || "EUR").toUpperCase();
  const key = `${language} ${code}`;
  const format = formats.get(key) ?? makeFormat(language, code);
  formats.set(key, format);
  const value = Number(amount);
  return format(Number.isFinite(value) ? value : 0);
}

/** The same in the language that the user has chosen, or else in English. */
export const money = (amount: unknown, currency?: string | null): string =>
  formatMoney(amount, readSavedLocale() ?? "en", currency);

/** An example in the format that fields take: without thousands separators. */
export const typedAmountExample = (currency?: string | null): string =>
  (1500).toFixed(currencyDecimals(currency));
