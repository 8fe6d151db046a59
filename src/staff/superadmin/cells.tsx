import { parseTimestamp } from "@/domain/dates";
import { dateFormatFor } from "@/domain/formatters";
import { contentStatusVariant, translatedOr } from "@/domain/staff/console-texts";
import type { Translate } from "@/i18n/translate";
import { Badge } from "@/ui/staff/Badge";

// Texts and badges that several lists of the console share.

export const categoryText = (t: Translate, category: string | null | undefined): string =>
  category ? translatedOr(t, `adminx.foodCategory.${category}`, category) : "—";

export const dayText = (locale: string, at: string | null | undefined): string => {
  const moment = parseTimestamp(at);
  return moment ? dateFormatFor(locale, {}).format(moment) : "—";
};

const badgeWith = (textKey: string) => (t: Translate, status: string | null | undefined) => (
  <Badge variant={contentStatusVariant[status ?? ""]}>
    {translatedOr(t, `${textKey}.${status}`, status ?? "—")}
  </Badge>
);

/** Whether a record is approved for everybody. */
export const statusBadge = badgeWith("adminx");
/** The state of a food's review. */
export const reviewBadge = badgeWith("adminx.reviewStatus");
