import { useEffect, useEffectEvent, useState } from "react";
import { activePlanToNutritionView } from "@/domain/nutrition/plan-view";
import type { NutritionPlan } from "@/domain/records";
import { useI18n } from "@/i18n/provider";
import { ClientPlans } from "./ClientPlans";
import { NewClientPlanModal } from "./NewClientPlanModal";
import { OwnPlans } from "./OwnPlans";
import { PlanAssignmentModal } from "./PlanAssignmentModal";
import { usePlanRemoval } from "./use-plan-removal";
import { useShownPlan } from "./use-shown-plan";

export interface CoachClientNutritionPlansProps {
  client: { id: string; name?: string | null };
  plans: readonly NutritionPlan[];
  /** Asks for the template picker; `onAssignOpened` hears that it has opened. */
  openAssign?: boolean;
  onAssignOpened?: () => void;
  /** The client edits own plans. */
  isSelf?: boolean;
}

/** The editor of a client's nutrition plans, for the coach and for a client without one. */
export function CoachClientNutritionPlans({
  client,
  plans,
  openAssign = false,
  onAssignOpened,
  isSelf = false,
}: CoachClientNutritionPlansProps) {
  const { locale } = useI18n();
  const views = plans
    .flatMap((plan) => activePlanToNutritionView(plan, locale) ?? [])
    .filter(({ meals }) => !isSelf || meals.length > 0);
  const shown = useShownPlan(views);
  const removal = usePlanRemoval(isSelf);
  const [isCreating, setIsCreating] = useState(false);
  const [isAssigning, setIsAssigning] = useState(false);

  const takeRequest = useEffectEvent(() => {
    setIsAssigning(true);
    onAssignOpened?.();
  });
  useEffect(() => {
    if (openAssign) takeRequest();
  }, [openAssign]);

  const layout = {
    clientId: client.id,
    plans: views,
    shown,
    removal,
    onCreate: () => setIsCreating(true),
  };
  return (
    <>
      {isSelf ? <OwnPlans {...layout} /> : <ClientPlans {...layout} onAssign={() => setIsAssigning(true)} />}
      <NewClientPlanModal
        open={isCreating}
        onClose={() => setIsCreating(false)}
        client={client}
        isSelf={isSelf}
      />
      {isSelf ? null : (
        <PlanAssignmentModal open={isAssigning} onClose={() => setIsAssigning(false)} client={client} />
      )}
      {removal.dialog}
    </>
  );
}
