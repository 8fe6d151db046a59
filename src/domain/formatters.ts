import { dateLocaleFor } from "@/i18n/date-locale";

export interface NumberStyle {
  /** Decimals at most (0, compact 1); trailing zeros are not shown. */
  decimals?: number;
  /** Thousands shortened with the language's suffix. */
  compact?: boolean;
}

interface NumberFormatter {
  format(value: number): string;
}

const westernDigits = (text: string) => text.replace(/[^0-9]/g, "");

// Phones differ in what their engine can do: some know no compact numbers, some write Arabic with Arabic
// digits whatever they are asked. A first sample tells.
function makeNumberFormat(language: string, { decimals, compact = false }: NumberStyle): NumberFormatter {
  const locale = dateLocaleFor(language);
  if (compact) {
    try {
      const options = { notation: "compact", maximumFractionDigits: decimals ?? 1 } as const;
      const short = new Intl.NumberFormat(locale, options);
      if (westernDigits(short.format(12_000_000)) === "12") return short;
    } catch {
      // An engine may refuse the option altogether.
    }
  }
  const digits = { maximumFractionDigits: decimals ?? 0 };
  const plain = new Intl.NumberFormat(locale, digits);
  return westernDigits(plain.format(1234)) === "1234" ? plain : new Intl.NumberFormat("en-US", digits);
}

const numberFormats = new Map<string, NumberFormatter>();

/** The number format of an interface language, made once: it is far too dear to make for every row. */
export function numberFormatFor(language: string, style: NumberStyle = {}): NumberFormatter {
  const key = `${language}|${style.decimals}|${style.compact}`;
  let format = numberFormats.get(key);
  if (!format) {
    format = makeNumberFormat(language, style);
    numberFormats.set(key, format);
  }
  return format;
}

const collators = new Map<string, Intl.Collator>();

/** The sorting order of an interface language, made once. */
export function collatorFor(language: string): Intl.Collator {
  let collator = collators.get(language);
  if (!collator) {
    collator = new Intl.Collator(dateLocaleFor(language));
    collators.set(language, collator);
  }
  return collator;
}
