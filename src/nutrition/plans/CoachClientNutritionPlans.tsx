import { useEffect, useEffectEvent } from "react";
import { activePlanToNutritionView } from "@/domain/nutrition/plan-view";
import type { NutritionPlan } from "@/domain/nutrition/records";
import { useI18n } from "@/i18n/provider";
import { useDisclosure } from "@/ui/use-disclosure";
import { ClientPlans } from "./ClientPlans";
import { NewClientPlanModal } from "./NewClientPlanModal";
import { OwnPlans } from "./OwnPlans";
import { PlanAssignmentModal } from "./PlanAssignmentModal";
import { usePlanRemoval } from "./use-plan-removal";
import { useShownPlan } from "./use-shown-plan";

export interface CoachClientNutritionPlansProps {
  client: { id: string; name?: string | null };
  plans: readonly NutritionPlan[];
  /** Opens the template picker; `onAssignOpened` is called when it has opened. */
  openAssign?: boolean;
  onAssignOpened?: () => void;
  /** Clients edit their own plans. */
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
  const shown = useShownPlan(views, isSelf);
  const removal = usePlanRemoval(isSelf);
  const { isOpen: isCreating, open: create, close: closeForm } = useDisclosure();
  const { isOpen: isAssigning, open: assign, close: closePicker } = useDisclosure();

  const takeRequest = useEffectEvent(() => {
    assign(true);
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
    onCreate: () => create(true),
  };
  return (
    <>
      {isSelf ? <OwnPlans {...layout} /> : <ClientPlans {...layout} onAssign={() => assign(true)} />}
      <NewClientPlanModal open={isCreating} onClose={closeForm} client={client} isSelf={isSelf} />
      {isSelf ? null : <PlanAssignmentModal open={isAssigning} onClose={closePicker} client={client} />}
      {removal.dialog}
    </>
  );
}
