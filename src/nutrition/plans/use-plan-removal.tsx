import { failureText } from "@/data/device/failure-text";
import type { NutritionPlanView } from "@/domain/nutrition/plan-view";
import { useDeleteActivePlan } from "@/hooks/nutrition/plans";
import { useI18n } from "@/i18n/provider";
import { toast } from "@/ui/notices/toast";
import { DeleteConfirmModal } from "@/ui/staff/DeleteConfirmModal";
import { useDisclosure } from "@/ui/use-disclosure";
import { useRetainedValue } from "@/ui/use-retained-value";

/** Deletes a plan, and asks first. */
export function usePlanRemoval(isSelf: boolean) {
  const { t } = useI18n();
  const { opened: asked, open: ask, close: closeQuestion } = useDisclosure<NutritionPlanView>();
  const { shown } = useRetainedValue(asked);
  const { mutate: remove, isPending: isRemoving } = useDeleteActivePlan({
    onSuccess: () =>
      toast.success(t(isSelf ? "mobile.ownMealPlan.deleted" : "coach.clientDetail.nutritionDeleted")),
    onError: (error) =>
      toast.error(
        failureText(error, t(isSelf ? "app.soloPlan.step1Error" : "coach.clientDetail.planSaveError")),
      ),
  });
  const name = shown?.name || t("coach.clientDetail.unnamedPlan");
  return {
    ask,
    isRemoving,
    dialog: (
      <DeleteConfirmModal
        open={asked !== null}
        onClose={closeQuestion}
        onConfirm={() => asked && !isRemoving && remove(asked.id, { onSuccess: closeQuestion })}
        pending={isRemoving}
        title={t("coach.clientDetail.deleteNutritionTitle")}
        message={t(
          isSelf ? "mobile.ownMealPlan.deleteConfirm" : "coach.clientDetail.deleteNutritionConfirm",
          { name },
        )}
      />
    ),
  };
}
