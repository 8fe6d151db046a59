import { numberFormatFor } from "@/domain/formatters";
import type { Translate } from "@/i18n/translate";

/** The steps goal as a text, or an invitation to set one. Neutral until the goal is loaded. */
export function stepsGoalLabel(goal: number | null | undefined, t: Translate, locale: string): string {
  if (goal === undefined) return t("coach.clientDetail.stepsGoal");
  return goal === null
    ? t("coach.clientDetail.setStepsGoal")
    : t("coach.clientDetail.stepsGoalValue", { value: numberFormatFor(locale).format(goal) });
}
