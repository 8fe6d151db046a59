import { useEffect, useState } from "react";
import { subscribeToBillRequests, takeRequestedBill } from "../bill-requests";
import { BillPaymentSheet } from "./BillPaymentSheet";

/** Shows each bill that somebody asks for, also one that was asked for before the app had started. */
export function BillPaymentSheetHost() {
  const [billId, setBillId] = useState<string | null>(null);
  useEffect(() => {
    const show = () => {
      const requested = takeRequestedBill();
      if (requested) setBillId(requested);
    };
    show();
    return subscribeToBillRequests(show);
  }, []);
  return <BillPaymentSheet billId={billId} open={billId !== null} onClose={() => setBillId(null)} />;
}
