import { failureText } from "@/data/device/failure-text";
import { formatMoney, formatShortDate } from "@/domain/staff/formats";
import { billDay } from "@/domain/staff/issued-bills";
import type { CoachBusinessSummary, DueBill } from "@/domain/staff/records";
import { openAdminScreen } from "@/frame/navigation";
import { useRemindBill } from "@/hooks/billing";
import { useI18n } from "@/i18n/provider";
import { useToday } from "@/platform/today";
import { toast } from "@/ui/notices/toast";
import { AdminButton } from "@/ui/staff/AdminButton";
import { BoardCard } from "@/ui/staff/board/BoardCard";
import { BoardList, BoardRow } from "@/ui/staff/board/BoardRow";
import { StatusPill } from "@/ui/staff/lists/StatusPill";
import { Text } from "@/ui/Text";
import { DASHBOARD_BOARD_ROWS, isOverdue } from "./boards";

/** Bills that clients have yet to pay. Renders nothing if there are none. */
export function DuePaymentsBoard({ summary }: { summary: CoachBusinessSummary }) {
  const { t, locale } = useI18n();
  const today = useToday();
  const remind = useRemindBill();
  const bills = summary.dueBills ?? [];
  if (bills.length === 0) return null;

  const nameOf = ({ client }: DueBill) => client?.name || t("chat.clientFallback");
  const sendReminder = (bill: DueBill) =>
    remind.mutateAsync(bill.id).then(
      () => toast.success(t("staffDashboard.reminderSent", { name: nameOf(bill) })),
      (error) => toast.error(failureText(error, t("staffDashboard.reminderFailed"))),
    );
  const trailingOf = (bill: DueBill) => {
    // The client has reported the payment: it is the coach's turn, and no reminder is due.
    if (bill.metadata?.clientReportedPaidAt)
      return (
        <StatusPill tone="green" label={t("mobile.billPayment.clientReportedPaid")} className="shrink" />
      );
    return bill.client?.id ? (
      <AdminButton
        isIrreversible
        variant="ghost"
        size="sm"
        disabled={remind.isPending}
        onPress={() => void sendReminder(bill)}
      >
        {t("staffDashboard.sendReminder")}
      </AdminButton>
    ) : null;
  };
  const subtitleOf = (bill: DueBill) => (
    <Text
      numberOfLines={1}
      className={isOverdue(bill, today) ? "text-13 text-m-error" : "text-13 text-m-muted"}
    >
      {[
        bill.dueDate && formatShortDate(billDay(bill.dueDate), locale),
        formatMoney(bill.amount, bill.currency || summary.currency, locale),
      ]
        .filter(Boolean)
        .join(" · ")}
    </Text>
  );

  return (
    <BoardCard
      icon="ph-receipt"
      title={t("staffDashboard.duePayments")}
      count={bills.length}
      onPress={() => openAdminScreen("payments")}
    >
      <BoardList>
        {bills.slice(0, DASHBOARD_BOARD_ROWS).map((bill, index) => (
          <BoardRow
            key={bill.id}
            isFirst={index === 0}
            title={nameOf(bill)}
            subtitle={subtitleOf(bill)}
            trailing={trailingOf(bill)}
          />
        ))}
      </BoardList>
    </BoardCard>
  );
}
