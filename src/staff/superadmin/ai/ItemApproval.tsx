import { useEffect, useEffectEvent } from "react";
import { formToFoodPayload, type PendingFoodItem, pendingItemToForm } from "@/domain/staff/console-foods";
import { useEnrichPendingFoodItem, useReviewPendingFoodItem } from "@/hooks/staff/food-recognition";
import { useI18n } from "@/i18n/provider";
import { toast } from "@/ui/notices/toast";
import type { RecordSheetProps } from "../../directory/use-directory";
import { SaFoodApproveDrawer } from "../library/foods/SaFoodApproveDrawer";
import type { useDecision } from "./use-decision";

interface ItemApprovalProps extends RecordSheetProps<PendingFoodItem> {
  decide: ReturnType<typeof useDecision>;
}

/**
 * Corrects a food that the AI has estimated, and approves or rejects it. Opening it lets the AI fill in missing values.
 */
export function ItemApproval({ record: item, decide, open, onClose }: ItemApprovalProps) {
  const { t } = useI18n();
  const { id } = item;
  const enrichment = useEnrichPendingFoodItem();
  const review = useReviewPendingFoodItem();

  const enrich = useEffectEvent(() =>
    enrichment.mutate(id, { onError: () => toast.error(t("sa.aiContext.enrichFailed")) }),
  );
  useEffect(() => enrich(), []);

  const answer = async (decision: object, isApproval: boolean) => {
    const outcome = await decide(id, () => review.mutateAsync({ id, ...decision }));
    if (outcome === "waits") return;
    onClose();
    if (outcome === "decided" && isApproval) toast.success(t("adminx.approved"));
  };
  return (
    <SaFoodApproveDrawer
      open={open}
      onClose={onClose}
      title={t("adminx.approveFood")}
      record={pendingItemToForm(enrichment.data ?? item)}
      isEnriching={enrichment.isIdle || enrichment.isPending}
      isSubmitting={review.isPending}
      onApprove={(form) => void answer({ action: "approve", food: formToFoodPayload(form) }, true)}
      onReject={() => void answer({ action: "reject" }, false)}
    />
  );
}
