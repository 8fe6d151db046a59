import type { Bill } from "@/domain/staff/issued-bills";
import { usePayBill } from "@/hooks/billing";
import { useBusyIds } from "@/hooks/busy-ids";

/** Marks bills as paid, one step at a time for each. */
export function useBillPayments() {
  const { isBusy, during } = useBusyIds();
  // This stays the same, and with it the list; what a write says of itself changes with each rendering.
  const { mutateAsync: pay } = usePayBill({ tellFailure: true });
  return {
    markPaid: ({ id }: Bill) => void during(id, pay({ id, mode: "mark_paid" })).catch(() => undefined),
    isBusy: ({ id }: Bill) => isBusy(id),
  };
}
