import { useState } from "react";
import type { Bill } from "@/domain/staff/issued-bills";
import { usePayBill } from "@/hooks/billing";

/** Marks bills as paid, one step at a time for each. */
export function useBillPayments() {
  const [busyIds, setBusyIds] = useState<readonly string[]>([]);
  // This stays the same, and with it the list; what a write says of itself changes with each rendering.
  const { mutateAsync: pay } = usePayBill({ tellFailure: true });
  const markPaid = ({ id }: Bill) => {
    setBusyIds((before) => [...before, id]);
    const done = () => setBusyIds((before) => before.filter((other) => other !== id));
    pay({ id, mode: "mark_paid" }).then(done, done);
  };
  return { markPaid, isBusy: ({ id }: Bill) => busyIds.includes(id) };
}
