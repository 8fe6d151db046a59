import { dateLocaleFor } from "@/i18n/date-locale";
import { daysBetween } from "./dates";

export interface NumberStyle {
  /** Decimals at most (0, compact 1); trailing zeros are not shown. */
  decimals?: number;
  /** Trailing zeros are shown after all, for figures below each other. */
  fixed?: boolean;
  /** Thousands shortened with the language's suffix. */
  compact?: boolean;
}

interface NumberFormatter {
  format(value: number): string;
}

// Accepts an interface language as well as a locale tag such as "de-DE".
const tagOf = (language: string) => dateLocaleFor(language.slice(0, 2));

const westernDigits = (text: string) => text.replace(/[^0-9]/g, "");

// JavaScript engines differ in their `Intl` support: some lack compact notation, some always write Arabic with Arabic
// digits. Formatting a sample detects both.
function makeNumberFormat(
  language: string,
  { decimals, fixed, compact = false }: NumberStyle,
): NumberFormatter {
  const locale = tagOf(language);
  if (compact) {
    try {
      const options = { notation: "compact", maximumFractionDigits: decimals ?? 1 } as const;
      const short = new Intl.NumberFormat(locale, options);
      if (westernDigits(short.format(12_000_000)) === "12") return short;
    } catch {
      // Some engines throw for this option.
    }
  }
  const digits = { maximumFractionDigits: decimals ?? 0, minimumFractionDigits: fixed ? decimals : 0 };
  const plain = new Intl.NumberFormat(locale, digits);
  return westernDigits(plain.format(1234)).startsWith("1234")
    ? plain
    : new Intl.NumberFormat("en-US", digits);
}

const numberFormats = new Map<string, NumberFormatter>();

/** The number format of an interface language, cached: creating one for every row is too slow. */
export function numberFormatFor(language: string, style: NumberStyle = {}): NumberFormatter {
  const key = `${language}|${style.decimals}|${style.fixed}|${style.compact}`;
  let format = numberFormats.get(key);
  if (!format) {
    format = makeNumberFormat(language, style);
    numberFormats.set(key, format);
  }
  return format;
}

/**
 * A plus after the left-to-right mark that number formats put before a minus: without it, Arabic shows the sign behind
 * the figure.
 */
export const PLUS_SIGN = "\u200e+";

interface DateFormatter {
  format(date: Date): string;
}

/** An invalid date is written as a dash: `Intl` throws for it, and somebody else's record would take the page down. */
function makeDateFormat(language: string, options: Intl.DateTimeFormatOptions): DateFormatter {
  const dates = new Intl.DateTimeFormat(tagOf(language), options);
  const western = (digit: string) => String(digit.charCodeAt(0) - 0x660);
  return {
    format: (date) => (Number.isNaN(date.getTime()) ? "—" : dates.format(date).replace(/[٠-٩]/g, western)),
  };
}

const dateFormats = new Map<string, DateFormatter>();

/** A date format of an interface language, cached. */
export function dateFormatFor(language: string, options: Intl.DateTimeFormatOptions): DateFormatter {
  const key = `${language}|${JSON.stringify(options)}`;
  let format = dateFormats.get(key);
  if (!format) {
    format = makeDateFormat(language, options);
    dateFormats.set(key, format);
  }
  return format;
}

const LONG_DAYS = 300;

/**
 * The dates below a long chart, oldest first, by month and year: "Dec 26" to "Dec 24" would read as two days. Null for
 * a shorter one.
 */
export function labelsWithYear(dates: readonly Date[], language: string): string[] | null {
  const days = daysBetween(dates[0], dates.at(-1)?.getTime()) ?? 0;
  if (days <= LONG_DAYS) return null;
  const months = dateFormatFor(language, { month: "short" });
  return dates.map((date) => `${months.format(date)} ’${String(date.getFullYear()).slice(-2)}`);
}

const collators = new Map<string, Intl.Collator>();

/** The sorting order of an interface language, cached. */
export function collatorFor(language: string): Intl.Collator {
  let collator = collators.get(language);
  if (!collator) {
    collator = new Intl.Collator(tagOf(language));
    collators.set(language, collator);
  }
  return collator;
}
