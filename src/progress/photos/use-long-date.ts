import { dateFormatFor } from "@/domain/formatters";
import type { ProgressPhotoItem } from "@/hooks/day/photo-items";
import { useI18n } from "@/i18n/provider";

/** Writes the day of a photo with its year; empty for a photo without one. */
export function useLongDate() {
  const { locale } = useI18n();
  const format = dateFormatFor(locale, { day: "2-digit", month: "short", year: "numeric" });
  return ({ date }: ProgressPhotoItem): string => (date ? format.format(date) : "");
}
