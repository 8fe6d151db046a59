import type { Bill } from "@/domain/staff/issued-bills";
import { usePayBill } from "@/hooks/billing";
import { useBusyIds } from "@/hooks/busy-ids";

/** Marks bills as paid, with one request at a time for each. */
export function useBillPayments() {
  const { isBusy, during } = useBusyIds();
  // `mutateAsync` is stable, the mutation object isn't: depending on it would re-render the list each time.
  const { mutateAsync: pay } = usePayBill({ tellFailure: true });
  return {
    markPaid: ({ id }: Bill) => void during(id, pay({ id, mode: "mark_paid" })).catch(() => undefined),
    isBusy: ({ id }: Bill) => isBusy(id),
  };
}
