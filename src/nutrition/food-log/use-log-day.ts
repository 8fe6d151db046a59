import { useState } from "react";
import { fromIsoDate, shiftedDate, toIsoDate } from "@/domain/dates";
import { dateFormatFor } from "@/domain/formatters";
import { useI18n } from "@/i18n/provider";
import type { Translate } from "@/i18n/translate";
import { type DayKey, useToday } from "@/platform/today";

const DAYS_OFFERED = 7;
const SHORT_DATE = { weekday: "short", day: "numeric", month: "short" } as const;

/** The label of a day in food logging, which was `ago` days ago. */
export function logDayLabel(date: Date, ago: number, t: Translate, locale: string): string {
  if (ago === 0) return t("mobile.addFood.today");
  return ago === 1 ? t("mobile.addFood.yesterday") : dateFormatFor(locale, SHORT_DATE).format(date);
}

/** The day that a food is logged to. "Today" moves on at midnight; another day that was picked stays. */
export function useLogDay() {
  const { t, locale } = useI18n();
  const today = useToday();
  const [picked, setPicked] = useState<DayKey | null>(null);
  const dates = Array.from({ length: DAYS_OFFERED }, (_, ago) => shiftedDate(fromIsoDate(today), -ago));
  return {
    day: picked ?? today,
    days: dates.map((date, ago) => ({ value: toIsoDate(date), label: logDayLabel(date, ago, t, locale) })),
    pickDay: (day: DayKey) => setPicked(day === today ? null : day),
  };
}
