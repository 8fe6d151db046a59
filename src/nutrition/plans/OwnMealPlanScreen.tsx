import { asArray } from "@/domain/replies";
import { useCurrentUser } from "@/hooks/me";
import { useActivePlans } from "@/hooks/nutrition/plans";
import { useQueryStatus } from "@/hooks/query-status";
import { useI18n } from "@/i18n/provider";
import { Skeleton } from "@/ui/forms/Skeleton";
import { LoadFailed } from "@/ui/LoadFailed";
import { Sheet } from "@/ui/sheet/Sheet";
import { SheetHead } from "@/ui/sheet/SheetHead";
import { SheetScroll } from "@/ui/sheet/SheetScroll";
import { useRetainedValue } from "@/ui/use-retained-value";
import { CoachClientNutritionPlans } from "./CoachClientNutritionPlans";

function OwnMealPlans() {
  const { t } = useI18n();
  const me = useCurrentUser();
  const plansQuery = useActivePlans();
  const { isFailed, isUnknown, isRetrying, retry } = useQueryStatus({ plans: plansQuery });
  if (isFailed) return <LoadFailed text={t("app.day.loadFailed")} onRetry={retry} retrying={isRetrying} />;
  // Until the plans are loaded, the screen would offer to create the first one.
  if (isUnknown || !me?.id) return <Skeleton height={320} />;
  return (
    <CoachClientNutritionPlans
      client={{ id: me.id, name: me.name }}
      plans={asArray(plansQuery.data)}
      isSelf
    />
  );
}

/** The meal plans that a client without a coach makes alone. Each opening begins with the first plan. */
export function OwnMealPlanScreen({ open, onClose }: { open: boolean; onClose: () => void }) {
  const { t } = useI18n();
  const { shown, opening } = useRetainedValue(open);
  return (
    <Sheet screen open={open} onClose={onClose}>
      <SheetHead title={t("mobile.ownMealPlan.title")} onClose={onClose} />
      <SheetScroll className="flex-1" contentContainerClassName="pb-24">
        {shown ? <OwnMealPlans key={opening} /> : null}
      </SheetScroll>
    </Sheet>
  );
}
