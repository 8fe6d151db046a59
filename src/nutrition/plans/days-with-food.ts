import { mealsForDay, WEEK_DAY_TYPES } from "@/domain/nutrition/plan-week";
import { asArray } from "@/domain/replies";
import { joinNames, type Translate } from "@/i18n/translate";

interface Week {
  meals?: readonly { dayType?: string | null; foods?: readonly unknown[] | null }[] | null;
}

/** The days of a template with food; empty if that is every day. On the others the client would have no plan. */
export function daysWithFood({ meals }: Week, t: Translate): string {
  const filled = asArray(meals).filter((meal) => asArray(meal?.foods).some(Boolean));
  if (filled.length === 0) return t("coach.nutrition.noFoodYet");
  const days = WEEK_DAY_TYPES.filter((day) => mealsForDay(filled, day).length > 0);
  if (days.length === WEEK_DAY_TYPES.length) return "";
  return joinNames(
    days.map((day) => t(`plans.nutritionEditor.dayShort.${day}`)),
    t,
  );
}
