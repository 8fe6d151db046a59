import { useEffect, useState } from "react";
import { subscribeToBillRequests, takeRequestedBill } from "@/frame/notifications/bill-requests";
import { BillPaymentSheet } from "./BillPaymentSheet";

/** Opens each requested bill, also one that was requested before this was mounted. */
export function BillPaymentSheetHost() {
  // The bill stays in the sheet while that closes.
  const [billId, setBillId] = useState<string | null>(null);
  const [open, setOpen] = useState(false);
  useEffect(() => {
    const show = () => {
      const requested = takeRequestedBill();
      if (!requested) return;
      setBillId(requested);
      setOpen(true);
    };
    show();
    return subscribeToBillRequests(show);
  }, []);
  return <BillPaymentSheet billId={billId} open={open} onClose={() => setOpen(false)} />;
}
