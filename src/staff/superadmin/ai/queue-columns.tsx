import { contentStatusVariant, translatedOr } from "@/domain/console-texts";
import { readMoment } from "@/domain/dates";
import { dateFormatFor } from "@/domain/formatters";
import type { Translate } from "@/i18n/translate";
import { Badge } from "@/ui/staff/Badge";

// What both queues say in the same way.

export const categoryText = (t: Translate, category: string | null | undefined): string =>
  category ? translatedOr(t, `adminx.foodCategory.${category}`, category) : "—";

export const dayText = (locale: string, at: string | null | undefined): string => {
  const moment = readMoment(at);
  return moment ? dateFormatFor(locale, {}).format(moment) : "—";
};

export const reviewBadge = (t: Translate, status: string | null | undefined) => (
  <Badge variant={contentStatusVariant[status ?? ""]}>
    {translatedOr(t, `adminx.reviewStatus.${status}`, status ?? "—")}
  </Badge>
);
