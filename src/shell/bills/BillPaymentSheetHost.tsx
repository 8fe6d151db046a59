import { useEffect, useState } from "react";
import { subscribeToBillRequests, takeRequestedBill } from "@/frame/notifications/bill-requests";
import { BillPaymentSheet } from "./BillPaymentSheet";

/** Shows each bill that somebody asks for, also one that was asked for before the app had started. */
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
