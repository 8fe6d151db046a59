import { failureText } from "@/data/device/failure-text";
import type { MealRow } from "@/domain/nutrition/plan-form";
import { type NutritionPlanView, newMealTiming } from "@/domain/nutrition/plan-view";
import { WEEK_DAY_TYPES } from "@/domain/nutrition/plan-week";
import { useCreatePlanMeal, useDeletePlanMeals, useRenamePlanMeals } from "@/hooks/nutrition/plans";
import { useI18n } from "@/i18n/provider";
import { toast } from "@/ui/notices/toast";
import type { MealManagement } from "./use-meal-management";

interface PlanMeals {
  clientId: string;
  plan: NutritionPlanView;
  day: string;
  dayMeals: readonly MealRow[];
  /** The message for errors that come without one from the server. */
  failedText: string;
}

const idsOf = (meals: readonly MealRow[]) => meals.map(({ localId }) => localId);

/** Adds, renames and deletes the meals of a plan, and reports the outcome. */
export function usePlanMeals({ clientId, plan, day, dayMeals, failedText }: PlanMeals) {
  const { t } = useI18n();
  const creation = useCreatePlanMeal();
  const renaming = useRenamePlanMeals();
  const deletion = useDeletePlanMeals();

  const runMealAction = async (write: Promise<unknown>, doneText: string): Promise<boolean> => {
    try {
      await write;
      toast.success(doneText);
      return true;
    } catch (error) {
      toast.error(failureText(error, failedText));
      return false;
    }
  };

  const management: MealManagement = {
    onAddMeal: ({ name, isAcrossWeek }) =>
      runMealAction(
        creation.mutateAsync({
          clientId,
          planId: plan.id,
          name,
          dayTypes: isAcrossWeek ? WEEK_DAY_TYPES : [day],
          mealTiming: newMealTiming(dayMeals),
        }),
        t("coach.nutrition.editor.mealAdded", { meal: name }),
      ),
    onRenameMeal: ({ meals, name }) =>
      runMealAction(
        renaming.mutateAsync({ ids: idsOf(meals), name }),
        t("coach.nutrition.editor.mealRenamed", { meal: name }),
      ),
    onDeleteMeal: ({ meal, meals }) =>
      runMealAction(
        deletion.mutateAsync(idsOf(meals)),
        t("coach.nutrition.editor.mealDeleted", { meal: meal.name }),
      ),
  };
  return { management, isWriting: creation.isPending || renaming.isPending || deletion.isPending };
}
