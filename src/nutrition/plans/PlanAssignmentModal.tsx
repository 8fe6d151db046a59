import { failureText } from "@/data/device/failure-text";
import { templateListKcal, templateMealCount } from "@/domain/nutrition/plan-week";
import { asArray, localizedName } from "@/domain/replies";
import { TEMPLATE_LIBRARY, usePlanTemplates } from "@/hooks/nutrition/plan-templates";
import { useClonePlan } from "@/hooks/nutrition/plans";
import { useQueryStatus } from "@/hooks/query-status";
import { useI18n } from "@/i18n/provider";
import { groupedNumber } from "@/ui/grouped-number";
import { toast } from "@/ui/notices/toast";
import { TemplatePickerModal } from "@/ui/staff/TemplatePickerModal";
import { daysWithFood } from "./days-with-food";
import { FollowedPlanNote } from "./FollowedPlanNote";

interface PlanAssignmentModalProps {
  open: boolean;
  onClose: () => void;
  client: { id: string; name?: string | null };
}

/** Gives a client a copy of one of the coach's templates. */
export function PlanAssignmentModal({ open, onClose, client }: PlanAssignmentModalProps) {
  const { t, locale } = useI18n();
  const templatesQuery = usePlanTemplates(TEMPLATE_LIBRARY, { enabled: open });
  const { isFailed, failures, isUnknown, retry } = useQueryStatus({ list: templatesQuery });
  const {
    mutate: assign,
    isPending,
    error,
    reset,
  } = useClonePlan({
    onSuccess: () => toast.success(t("coach.clientDetail.nutritionAssigned")),
  });
  const templates = asArray(templatesQuery.data).flatMap((template) =>
    template.id ? [{ ...template, id: template.id, name: localizedName(template.name, locale) }] : [],
  );
  const failure = error ? failureText(error, t("coach.nutrition.assignError")) : "";
  return (
    <TemplatePickerModal
      open={open}
      onClose={() => {
        reset();
        onClose();
      }}
      title={t("coach.clientDetail.pickNutritionTemplate")}
      hint={t("coach.clientDetail.pickNutritionTemplateHint", { name: client.name ?? "" })}
      note={<FollowedPlanNote clientId={client.id} />}
      error={failure}
      loading={isUnknown && !isFailed}
      loadError={isFailed ? failureText(failures.list, t("coach.nutrition.loadError")) : null}
      onRetry={retry}
      emptyText={t("coach.nutrition.empty")}
      templates={templates}
      subtitleFor={(template) =>
        [
          `${groupedNumber(templateListKcal(template))} ${t("coach.nutrition.kcal")}`,
          t("coach.nutrition.mealCount", { count: templateMealCount(template) }),
          daysWithFood(template, t),
        ]
          .filter(Boolean)
          .join(" · ")
      }
      onPick={({ id, name }) =>
        assign(
          { sourceTemplateId: id, targetClientId: client.id, ...(name && { planName: name }) },
          { onSuccess: onClose },
        )
      }
      pending={isPending}
    />
  );
}
