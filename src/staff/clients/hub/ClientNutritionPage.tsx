import { asArray } from "@/domain/replies";
import type { CoachClient } from "@/domain/staff/records";
import { useActivePlans } from "@/hooks/nutrition/plans";
import { useQueryStatus } from "@/hooks/query-status";
import { useI18n } from "@/i18n/provider";
import { CoachClientNutritionPlans } from "@/nutrition/plans/CoachClientNutritionPlans";
import { LoadFailed } from "@/ui/LoadFailed";
import { DetailSkeleton } from "../DetailSkeleton";

/** A client's meal plans. */
export function ClientNutritionPage({ client }: { client: CoachClient }) {
  const { t } = useI18n();
  const { id = "", name } = client;
  const plans = useActivePlans({ clientId: id });
  const { failures, isUnknown, isRetrying, retry } = useQueryStatus({ plans });
  if (failures.plans)
    return (
      <LoadFailed text={t("coach.clientHub.loadFailed")} onRetry={() => void retry()} retrying={isRetrying} />
    );
  if (isUnknown) return <DetailSkeleton />;
  return <CoachClientNutritionPlans client={{ id, name }} plans={asArray(plans.data)} />;
}
