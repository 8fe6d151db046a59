import { type Bill, billedTo } from "@/domain/staff/issued-bills";
import { usePayBill } from "@/hooks/billing";
import { isolated } from "@/i18n/isolated";
import { useI18n } from "@/i18n/provider";
import { ConfirmDialog } from "@/ui/ConfirmDialog";
import { money } from "@/ui/forms/money";
import { toast } from "@/ui/notices/toast";
import { useOpened } from "@/ui/use-opened";

interface RefundQuestionProps {
  /** The question is open as long as there is one. */
  bill: Bill | null;
  /** Of a bill that names none. */
  currency: string;
  onClose: () => void;
}

/** Asks before money goes back. A swiped row hides whose bill it is, so the question names all of it. */
export function RefundQuestion({ bill, currency, onClose }: RefundQuestionProps) {
  const { t } = useI18n();
  const { shown } = useOpened(bill);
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
              client: isolated(billedTo(shown) || t("chat.clientFallback")),
              amount: isolated(money(shown.amount, shown.currency || currency)),
              bill: isolated(shown.title || shown.number || ""),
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
