import type { NutritionPlanView } from "@/domain/nutrition/plan-view";
import type { usePlanRemoval } from "./use-plan-removal";
import type { useShownPlan } from "./use-shown-plan";

/** What the client's and the coach's view of a client's plans share. */
export interface PlansLayoutProps {
  clientId: string;
  plans: readonly NutritionPlanView[];
  shown: ReturnType<typeof useShownPlan>;
  removal: Pick<ReturnType<typeof usePlanRemoval>, "ask" | "isRemoving">;
  onCreate: () => void;
}
