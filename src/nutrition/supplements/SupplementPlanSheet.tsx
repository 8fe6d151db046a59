import { failureText } from "@/data/device/failure-text";
import { supplementListFrom } from "@/domain/nutrition/supplements";
import { useSupplements } from "@/hooks/nutrition/library";
import { useQueryStatus } from "@/hooks/query-status";
import { useI18n } from "@/i18n/provider";
import { Skeleton } from "@/ui/forms/Skeleton";
import { LoadFailed } from "@/ui/LoadFailed";
import { toast } from "@/ui/notices/toast";
import { Sheet } from "@/ui/sheet/Sheet";
import { SheetHead } from "@/ui/sheet/SheetHead";
import { useRetainedValue } from "@/ui/use-retained-value";
import { SupplementPlanBuilder } from "./SupplementPlanBuilder";
import { useSupplementPlan } from "./use-supplement-plan";

interface SupplementPlanSheetProps {
  open: boolean;
  onClose: () => void;
}

const CATALOGUE = { scope: "catalog", take: 200 };

/** Lets a client without a coach edit their own supplement plan. */
export function SupplementPlanSheet({ open, onClose }: SupplementPlanSheetProps) {
  const { t } = useI18n();
  const { opening } = useRetainedValue(open);
  const plan = useSupplementPlan(open);
  const catalogueQuery = useSupplements(CATALOGUE, { enabled: open });
  const planStatus = useQueryStatus({ plan: plan.planQuery });
  const catalogueStatus = useQueryStatus({ catalogue: catalogueQuery });

  const close = () => {
    plan.drop();
    onClose();
  };
  const save = async () => {
    try {
      const isWhole = await plan.save();
      toast.success(t("supplementPlan.saved"));
      if (isWhole) close();
    } catch (error) {
      toast.error(failureText(error, t("supplementPlan.saveFailed")));
    }
  };

  const failure = ({ isFailed, isRetrying, retry }: ReturnType<typeof useQueryStatus>) =>
    isFailed ? (
      <LoadFailed text={t("app.day.supplementsLoadError")} onRetry={retry} retrying={isRetrying} />
    ) : null;
  return (
    <Sheet open={open} onClose={close} tall scrollable={false}>
      {planStatus.isUnknown ? (
        <>
          <SheetHead title={t("supplementPlan.title")} onClose={close} />
          {failure(planStatus) ?? <Skeleton height={200} />}
        </>
      ) : (
        <SupplementPlanBuilder
          key={opening}
          entries={plan.entries}
          onChange={plan.edit}
          catalogue={supplementListFrom(catalogueQuery.data)}
          catalogueLoading={catalogueStatus.isUnknown}
          catalogueFailure={failure(catalogueStatus)}
          hint={t("supplementPlan.soloHint")}
          onClose={close}
          onSave={() => void save()}
          canSave={plan.isEdited}
          saving={plan.isSaving}
        />
      )}
    </Sheet>
  );
}
