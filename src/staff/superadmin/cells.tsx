import { readMoment } from "@/domain/dates";
import { dateFormatFor } from "@/domain/formatters";
import { contentStatusVariant, translatedOr } from "@/domain/staff/console-texts";
import type { Translate } from "@/i18n/translate";
import { Badge } from "@/ui/staff/Badge";

// What the lists of the console say in the same way.

export const categoryText = (t: Translate, category: string | null | undefined): string =>
  category ? translatedOr(t, `adminx.foodCategory.${category}`, category) : "—";

export const dayText = (locale: string, at: string | null | undefined): string => {
  const moment = readMoment(at);
  return moment ? dateFormatFor(locale, {}).format(moment) : "—";
};

const badgeWith = (textKey: string) => (t: Translate, status: string | null | undefined) => (
  <Badge variant={contentStatusVariant[status ?? ""]}>
    {translatedOr(t, `${textKey}.${status}`, status ?? "—")}
  </Badge>
);

/** Whether a record may be found by all. */
export const statusBadge = badgeWith("adminx");
/** How the review of a food stands. */
export const reviewBadge = badgeWith("adminx.reviewStatus");
