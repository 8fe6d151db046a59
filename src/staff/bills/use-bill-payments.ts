import { useState } from "react";
import type { Bill, PaymentMode } from "@/domain/staff/issued-bills";
import { usePayBill } from "@/hooks/billing";
import { useI18n } from "@/i18n/provider";
import { toast } from "@/ui/notices/toast";

/** Marks bills as paid and refunds them, one step at a time for each bill. */
export function useBillPayments() {
  const { t } = useI18n();
  const [busyIds, setBusyIds] = useState<readonly string[]>([]);
  // These stay the same, and with them the list; what a write says of itself changes with each rendering.
  const { mutateAsync: markPaid } = usePayBill({ tellFailure: true });
  const { mutateAsync: refund } = usePayBill({
    tellFailure: "billing.bills.refundError",
    onSuccess: () => toast.success(t("billing.bills.refundSuccess")),
  });
  const pay = ({ id }: Bill, mode: PaymentMode) => {
    setBusyIds((before) => [...before, id]);
    const done = () => setBusyIds((before) => before.filter((other) => other !== id));
    (mode === "refund" ? refund : markPaid)({ id, mode }).then(done, done);
  };
  return { pay, isBusy: ({ id }: Bill) => busyIds.includes(id) };
}
