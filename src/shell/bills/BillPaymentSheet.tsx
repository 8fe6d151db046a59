import { View } from "react-native";
import { failureText } from "@/data/device/failure-text";
import { billPaymentState, formattedAmount } from "@/domain/bills";
import { unwrap } from "@/domain/replies";
import { openRoute } from "@/frame/navigation";
import { useBillPaymentDetails, useReportBillPaid } from "@/hooks/billing";
import { useBusyIds } from "@/hooks/busy-ids";
import { useCurrentUser } from "@/hooks/me";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { CircularProgress } from "@/ui/CircularProgress";
import { LoadFailed } from "@/ui/LoadFailed";
import { toast } from "@/ui/notices/toast";
import { Sheet } from "@/ui/sheet/Sheet";
import { SheetFooter } from "@/ui/sheet/SheetFooter";
import { SheetHead } from "@/ui/sheet/SheetHead";
import { usePointerEventsOnceSeen } from "@/ui/use-pointer-events-once-seen";
import { BillDetails } from "./BillDetails";

interface BillPaymentSheetProps {
  billId: string | null;
  open: boolean;
  onClose: () => void;
}

/** Shows a client what to pay and where, and tells the issuer that it has been paid. */
export function BillPaymentSheet({ billId, open, onClose }: BillPaymentSheetProps) {
  const { t, locale } = useI18n();
  const details = useBillPaymentDetails(billId, {
    enabled: open && billId !== null,
  });
  const { isBusy, during } = useBusyIds();
  const { mutateAsync: report } = useReportBillPaid({
    onSuccess: (changed) => {
      if (!changed) return void toast.success(t("mobile.billPayment.reportedToast"));
      const amount = formattedAmount(changed.amount, changed.currency, locale);
      toast.info(t("mobile.billPayment.changedToast", { amount }));
    },
    onError: (error) => toast.error(failureText(error, t("mobile.billPayment.loadError"))),
  });
  // A bill may outlive the coaching.
  const hasCoach = Boolean(useCurrentUser()?.hasCoach);
  const bill = unwrap(details.data);
  const touches = usePointerEventsOnceSeen(bill ? `${billId} ${bill.amount} ${bill.currency}` : "");
  const isOpen = bill !== null && billPaymentState(bill.status) === "open" && !bill.clientReportedPaidAt;

  // The next bill may be opened while this one is being reported.
  const isReporting = billId !== null && isBusy(billId);
  const reportPaid = () => {
    if (!billId || !bill || isReporting) return;
    during(billId, report({ id: billId, read: bill })).catch(() => undefined);
  };
  const writeToCoach = () => {
    onClose();
    openRoute("/messages");
  };

  return (
    <Sheet open={open} onClose={onClose}>
      <SheetHead title={t("mobile.billPayment.title")} onClose={onClose} />
      <View className="gap-24 pb-24">
        {bill ? <BillDetails bill={bill} /> : null}
        {!bill && details.isPending ? <CircularProgress size="large" className="py-24" /> : null}
        {!bill && !details.isPending ? (
          <LoadFailed text={t("mobile.billPayment.loadError")} onRetry={() => details.refetch()} />
        ) : null}
      </View>
      <SheetFooter>
        <View pointerEvents={touches} className="flex-row gap-12">
          {hasCoach ? (
            <Button
              variant="outlined"
              className="flex-1"
              startIcon="ph-chat-circle-dots"
              accessibilityLabel={t("mobile.nextAppointment.messageCoach")}
              onPress={writeToCoach}
            />
          ) : null}
          {isOpen ? (
            <Button
              // Ignores quick second taps for longer: the first one may have loaded another amount.
              isIrreversible
              variant="contained"
              className="flex-[3]"
              startIcon="ph-check"
              loading={isReporting}
              onPress={reportPaid}
            >
              {t("mobile.billPayment.reportPaid")}
            </Button>
          ) : (
            <Button variant="outlined" className="flex-[3]" onPress={onClose}>
              {t("mobile.billPayment.done")}
            </Button>
          )}
        </View>
      </SheetFooter>
    </Sheet>
  );
}
