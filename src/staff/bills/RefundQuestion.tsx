import { type Bill, billedTo } from "@/domain/staff/issued-bills";
import { usePayBill } from "@/hooks/billing";
import { bidiIsolated } from "@/i18n/bidi";
import { useI18n } from "@/i18n/provider";
import { ConfirmDialog } from "@/ui/ConfirmDialog";
import { money } from "@/ui/forms/money";
import { toast } from "@/ui/notices/toast";
import { useRetainedValue } from "@/ui/use-retained-value";

interface RefundQuestionProps {
  /** The question is open as long as there is one. */
  bill: Bill | null;
  /** For a bill without a currency of its own. */
  currency: string;
  onClose: () => void;
}

/** Asks before a refund. A swiped row hides whose bill it is, so the question names client, amount and bill. */
export function RefundQuestion({ bill, currency, onClose }: RefundQuestionProps) {
  const { t } = useI18n();
  const { shown } = useRetainedValue(bill);
  const { mutate, isPending } = usePayBill({
    tellFailure: "billing.bills.refundError",
    onSuccess: () => toast.success(t("billing.bills.refundSuccess")),
  });
  return (
    <ConfirmDialog
      open={bill !== null}
      destructive
      busy={isPending}
      title={t("billing.bills.refundTitle")}
      body={
        shown
          ? t("billing.bills.refundBody", {
              client: bidiIsolated(billedTo(shown) || t("chat.clientFallback")),
              amount: bidiIsolated(money(shown.amount, shown.currency || currency)),
              bill: bidiIsolated(shown.title || shown.number || ""),
            })
          : undefined
      }
      confirmLabel={t("billing.bills.refundConfirm")}
      cancelLabel={t("cancel")}
      onCancel={onClose}
      onConfirm={() => bill && mutate({ id: bill.id, mode: "refund" }, { onSuccess: onClose })}
    />
  );
}
