import { dateLocaleFor } from "@/i18n/date-locale";
import { toWesternDigits } from "@/i18n/digits";
import type { Translate } from "@/i18n/translate";
import { now } from "@/platform/clock";
import { parseTimestamp } from "../dates";
import { dateFormatFor } from "../formatters";
import { roundTo } from "../numbers";

type AmountFormat = (amount: number) => string;

function makeAmountFormat(language: string, currency: string): AmountFormat {
  try {
    const format = new Intl.NumberFormat(dateLocaleFor(language), {
      style: "currency",
      currency,
      minimumFractionDigits: 0,
      maximumFractionDigits: 0,
    });
    return (amount) => toWesternDigits(format.format(amount));
  } catch {
    return (amount) => `${roundTo(amount)} ${currency}`;
  }
}

const amountFormats = new Map<string, AmountFormat>();

/** An amount on the staff's dashboards, without cents. Bills use the money format of the forms. */
export function formatMoney(
  amount: number | null | undefined,
  currency: string | null | undefined,
  language: string,
): string {
  const code = (currency || "EUR").toUpperCase();
  const key = `${language} ${code}`;
  const format = amountFormats.get(key) ?? makeAmountFormat(language, code);
  amountFormats.set(key, format);
  return format(amount ?? 0);
}

type Moment = string | number | null | undefined;

const shortDate = (date: Date, language: string) =>
  dateFormatFor(language, { month: "short", day: "numeric" }).format(date);

/** Month and day. A date without a time is that day everywhere. */
export function formatShortDate(value: Moment, language: string): string {
  const date = value ? parseTimestamp(value) : null;
  return date ? shortDate(date, language) : "—";
}

const WHOLE_MOMENT = {
  year: "numeric",
  month: "short",
  day: "numeric",
  hour: "2-digit",
  minute: "2-digit",
} as const;

/** Day and time. */
export function formatMoment(value: Moment, language: string): string {
  const date = value ? parseTimestamp(value) : null;
  return date ? dateFormatFor(language, WHOLE_MOMENT).format(date) : "—";
}

/** How long ago it was; after 24 hours the date. */
export function formatRelativeTime(value: Moment, language: string, t: Translate): string {
  const date = value ? parseTimestamp(value) : null;
  if (!date) return "";
  const minutes = roundTo((now() - date.getTime()) / 60_000);
  if (minutes < 1) return t("coach.dashboard.justNow");
  if (minutes < 60) return t("coach.dashboard.minutesAgo", { count: minutes });
  const hours = roundTo(minutes / 60);
  return hours < 24 ? t("coach.dashboard.hoursAgo", { count: hours }) : shortDate(date, language);
}
