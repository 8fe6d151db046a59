import { numberFormatFor } from "@/domain/formatters";
import type { Translate } from "@/i18n/translate";

/** The goal in a client's words, or the invitation to set one. It invites nobody as long as the goal isn't known. */
export function stepsGoalLabel(goal: number | null | undefined, t: Translate, locale: string): string {
  if (goal === undefined) return t("coach.clientDetail.stepsGoal");
  return goal === null
    ? t("coach.clientDetail.setStepsGoal")
    : t("coach.clientDetail.stepsGoalValue", { value: numberFormatFor(locale).format(goal) });
}
