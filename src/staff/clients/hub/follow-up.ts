import { numberOrZero } from "@/domain/numbers";
import type { Translate } from "@/i18n/translate";

/** How often a coach checks in, in days; null is never. */
export const FOLLOW_UP_INTERVALS = [null, 3, 7, 14, 30] as const;

export const followUpDisplayLabel = (days: number | null | undefined, t: Translate): string =>
  days === null || days === undefined
    ? t("coach.followUp.off")
    : t("coach.followUp.days", { count: numberOrZero(days) });
