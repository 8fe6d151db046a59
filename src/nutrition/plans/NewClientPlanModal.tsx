import { failureText } from "@/data/device/failure-text";
import { type CalculatorForm, encodeCalculatorMeta } from "@/domain/nutrition/calculator-form";
import { buildWeekMealsFromCreate, nutritionFormToPayload } from "@/domain/nutrition/plan-form";
import { useCreatePlan } from "@/hooks/nutrition/plans";
import { useI18n } from "@/i18n/provider";
import { toast } from "@/ui/notices/toast";
import { CoachNutritionCreateModal } from "./CoachNutritionCreateModal";
import { FollowedPlanNote } from "./FollowedPlanNote";

interface NewClientPlanModalProps {
  open: boolean;
  onClose: () => void;
  client: { id: string; name?: string | null };
  isSelf: boolean;
}

/** Makes a plan for a client: a week of empty meals. */
export function NewClientPlanModal({ open, onClose, client, isSelf }: NewClientPlanModalProps) {
  const { t } = useI18n();
  const { mutateAsync: createPlan, isPending } = useCreatePlan();

  const create = async (form: CalculatorForm) => {
    const { name, meals } = nutritionFormToPayload({
      name: form.name,
      description: encodeCalculatorMeta(form),
      durationWeeks: "4",
      daysPerWeek: "7",
      meals: buildWeekMealsFromCreate(form, t).meals,
    });
    try {
      await createPlan({ clientId: client.id, name, meals });
    } catch (error) {
      toast.error(
        isSelf ? t("mobile.ownMealPlan.error") : failureText(error, t("coach.clientDetail.planSaveError")),
      );
      throw error;
    }
    toast.success(t(isSelf ? "mobile.ownMealPlan.created" : "coach.clientDetail.nutritionCreated"));
    onClose();
  };

  return (
    <CoachNutritionCreateModal
      open={open}
      onClose={onClose}
      onSubmit={create}
      pending={isPending}
      lockedClientId={client.id}
      lockedClientName={client.name}
      seedKey={`${isSelf ? "self" : "client"}-${client.id}`}
      isSelf={isSelf}
      note={isSelf ? null : <FollowedPlanNote beforeEmptyPlan clientId={client.id} />}
    />
  );
}
