import { canUseWebCheckout } from "@/domain/platform-rules";
import { allowsPaymentMode, type Bill, billedTo } from "@/domain/staff/issued-bills";
import { useCheckoutBill, usePaymentsLive } from "@/hooks/billing";
import { factsOnOneLine } from "@/i18n/bidi";
import { useI18n } from "@/i18n/provider";
import { openInAppBrowser } from "@/platform/in-app-browser";
import { CoachLibraryTable } from "@/ui/staff/lists/CoachLibraryTable";
import type { LibraryAction } from "@/ui/staff/lists/library-column";
import { billColumns } from "./bill-columns";
import { useBillPayments } from "./use-bill-payments";

interface BillActions {
  onEdit: (bill: Bill) => void;
  onRefund: (bill: Bill) => void;
  onDelete: (bill: Bill) => void;
}

/** The actions for a bill. While it is being marked as paid, no payment action is offered. */
function useBillActions({ onEdit, onRefund, onDelete }: BillActions) {
  const { t } = useI18n();
  const { markPaid, isBusy } = useBillPayments();
  const { mutate: checkout } = useCheckoutBill({
    tellFailure: "billing.stripeNotConfigured",
    onSuccess: openInAppBrowser,
  });
  const hasCheckout = usePaymentsLive() && canUseWebCheckout();

  return (bill: Bill): LibraryAction[] => {
    const takes = (mode: "mark_paid" | "refund") => !isBusy(bill) && allowsPaymentMode(bill.status, mode);
    return [
      {
        key: "paid",
        label: t("billing.bills.markPaid"),
        icon: "ph-check-circle",
        isIrreversible: true,
        hidden: !takes("mark_paid"),
        onClick: () => markPaid(bill),
      },
      {
        key: "checkout",
        label: t("billing.bills.checkout"),
        icon: "ph-credit-card",
        hidden: !(hasCheckout && takes("mark_paid")),
        onClick: () => checkout(bill.id),
      },
      {
        key: "refund",
        label: t("billing.bills.refund"),
        icon: "ph-arrow-u-up-left",
        hidden: !takes("refund"),
        onClick: () => onRefund(bill),
      },
      { key: "edit", label: t("edit"), icon: "ph-pencil-simple", onClick: () => onEdit(bill) },
      { key: "delete", label: t("delete"), icon: "ph-trash", tone: "red", onClick: () => onDelete(bill) },
    ];
  };
}

interface BillTableProps extends BillActions {
  bills: readonly Bill[];
  /** For bills without a currency of their own. */
  currency: string;
  loading: boolean;
  isFailed: boolean;
  onRetry: () => void;
  /** All bills are one client's, whose name is left out. */
  ofOneClient: boolean;
  readOnly: boolean;
}

/** The bills with search, sorting and actions. */
export function BillTable({
  bills,
  currency,
  loading,
  isFailed,
  onRetry,
  ofOneClient,
  readOnly,
  ...actions
}: BillTableProps) {
  const { t, locale } = useI18n();
  const actionsOf = useBillActions(actions);
  return (
    <CoachLibraryTable
      icon="ph-receipt"
      rows={bills}
      loading={loading}
      loadError={isFailed ? t("mobile.billPayment.listFailed") : null}
      onRetry={onRetry}
      emptyMessage={t("billing.bills.empty")}
      searchPlaceholder={t("common.searchPlaceholder")}
      getTitle={({ title, number }) => title || number || ""}
      getSubtitle={(bill) => factsOnOneLine([bill.number, !ofOneClient && billedTo(bill)])}
      getSearchText={(bill) =>
        [bill.title, bill.number, billedTo(bill), bill.status].map((part) => part ?? "").join(" ")
      }
      columns={billColumns({ t, locale, currency })}
      getActions={readOnly ? undefined : actionsOf}
      onOpen={readOnly ? undefined : actions.onEdit}
    />
  );
}
