import { useState } from "react";
import { View } from "react-native";
import { billsToCsv } from "@/domain/bills-file";
import { addresseeOf, type Bill, readBillList, takesPayment } from "@/domain/issued-bills";
import { canUseWebCheckout } from "@/domain/platform-rules";
import { useBills, useCheckoutBill, useDeleteBill, usePaymentsLive } from "@/hooks/billing";
import { useReadings } from "@/hooks/readings";
import { useI18n } from "@/i18n/provider";
import { openInAppBrowser } from "@/platform/in-app-browser";
import { shareTextFile } from "@/platform/share-file";
import { money } from "@/ui/forms/money";
import { toast } from "@/ui/notices/toast";
import { AdminButton } from "@/ui/staff/AdminButton";
import { DeleteConfirmModal } from "@/ui/staff/DeleteConfirmModal";
import { CoachLibraryTable } from "@/ui/staff/lists/CoachLibraryTable";
import type { LibraryAction } from "@/ui/staff/lists/library-column";
import { StatStrip } from "@/ui/staff/StatStrip";
import { Text } from "@/ui/Text";
import { useOpened } from "@/ui/use-opened";
import { BillEditor } from "./BillEditor";
import { billColumns } from "./bill-columns";
import { ImportBillsModal } from "./ImportBillsModal";
import { useBillPayments } from "./use-bill-payments";

export interface BillsPanelProps {
  /** Shows the bills of one client; new ones are for them. */
  clientId?: string;
  /** The bills can be looked at and exported, no more. */
  readOnly?: boolean;
}

const nameOf = (bill: Bill) => bill.client?.name || addresseeOf(bill);

/** The bills that a coach or a company has sent: what they add up to, how each stands, and what is to be done about it. */
export function BillsPanel({ clientId, readOnly = false }: BillsPanelProps) {
  const { t, locale } = useI18n();
  const list = useBills(clientId ? { clientId } : undefined);
  const { isFailed, isUnknown, retry } = useReadings({ list });
  const { bills, summary } = readBillList(list.data);
  const currency = (summary.currency || "eur").toUpperCase();
  const known = (figure: string) => (isUnknown ? "—" : figure);

  const [editing, setEditing] = useState<{ bill: Bill | null } | null>(null);
  const { shown: edited, opening } = useOpened(editing);
  const [isImporting, setIsImporting] = useState(false);
  const [csv, setCsv] = useState("");
  const [deleting, setDeleting] = useState<Bill | null>(null);
  const { shown: deleted } = useOpened(deleting);
  const remove = useDeleteBill({ tellFailure: true });

  const exportCsv = async () => {
    try {
      await shareTextFile("korvane-bills.csv", billsToCsv(bills), "text/csv");
    } catch {
      toast.error(t("common.error"));
    }
  };

  const actionsOf = useBillActions({ onEdit: (bill) => setEditing({ bill }), onDelete: setDeleting });

  return (
    <View className="gap-12">
      <View className="gap-8">
        {readOnly ? null : (
          <AdminButton
            variant="primary"
            size="full"
            startIcon="ph-plus"
            onPress={() => setEditing({ bill: null })}
          >
            {t("billing.bills.new")}
          </AdminButton>
        )}
        <View className="flex-row flex-wrap justify-center gap-8">
          <AdminButton
            variant="ghost"
            size="sm"
            startIcon="ph-download-simple"
            disabled={isUnknown}
            onPress={() => void exportCsv()}
          >
            {t("billing.bills.export")}
          </AdminButton>
          {clientId ? null : (
            <AdminButton
              variant="ghost"
              size="sm"
              startIcon="ph-upload-simple"
              onPress={() => setIsImporting(true)}
            >
              {t("billing.bills.import")}
            </AdminButton>
          )}
        </View>
      </View>
      <StatStrip
        stats={[
          {
            key: "open",
            label: t("billing.bills.openAmount"),
            value: known(money(summary.openAmount, currency)),
          },
          {
            key: "paid",
            label: t("billing.bills.paidAmount"),
            value: known(money(summary.paidAmount, currency)),
          },
          {
            key: "count",
            label: t("billing.bills.count"),
            value: known(String(summary.total ?? bills.length)),
          },
        ]}
      />
      <CoachLibraryTable
        icon="ph-receipt"
        rows={bills}
        loading={isUnknown && !isFailed}
        loadError={isFailed ? t("mobile.billPayment.listFailed") : null}
        onRetry={() => void retry()}
        emptyMessage={t("billing.bills.empty")}
        searchPlaceholder={t("common.searchPlaceholder")}
        getTitle={({ title, number }) => title || number || ""}
        getSubtitle={(bill) => [bill.number, !clientId && nameOf(bill)].filter(Boolean).join(" · ")}
        getSearchText={(bill) =>
          [bill.title, bill.number, nameOf(bill), bill.status].map((part) => part ?? "").join(" ")
        }
        columns={billColumns({ t, locale, currency })}
        getActions={readOnly ? undefined : actionsOf}
        onOpen={readOnly ? undefined : (bill) => setEditing({ bill })}
      />
      {summary.currency && !readOnly ? (
        <Text className="text-12 text-m-muted">{t("billing.payouts.billsCurrencyLine", { currency })}</Text>
      ) : null}

      {edited ? (
        <BillEditor
          key={opening}
          open={editing !== null}
          onClose={() => setEditing(null)}
          bill={bills.find(({ id }) => id === edited.bill?.id) ?? edited.bill}
          clientId={clientId}
          currency={summary.currency}
        />
      ) : null}
      <ImportBillsModal
        open={isImporting}
        onClose={() => setIsImporting(false)}
        csv={csv}
        onChange={setCsv}
      />
      <DeleteConfirmModal
        open={deleting !== null}
        onClose={() => setDeleting(null)}
        onConfirm={() => deleting && remove.mutate(deleting.id, { onSuccess: () => setDeleting(null) })}
        pending={remove.isPending}
        locked={remove.isPending}
        title={t("billing.bills.deleteTitle")}
        message={t("billing.bills.deleteBody", { number: deleted?.number ?? "" })}
      />
    </View>
  );
}

interface BillActions {
  onEdit: (bill: Bill) => void;
  onDelete: (bill: Bill) => void;
}

/** What can be done about a bill. While money is on its way, none of the steps that move it is offered. */
function useBillActions({ onEdit, onDelete }: BillActions) {
  const { t } = useI18n();
  const { pay, isBusy } = useBillPayments();
  const checkout = useCheckoutBill({
    tellFailure: "billing.stripeNotConfigured",
    onSuccess: openInAppBrowser,
  });
  const hasCheckout = usePaymentsLive() && canUseWebCheckout();

  return (bill: Bill): LibraryAction[] => {
    const takes = (mode: "mark_paid" | "refund") => !isBusy(bill) && takesPayment(bill.status, mode);
    return [
      {
        key: "paid",
        label: t("billing.bills.markPaid"),
        icon: "ph-check-circle",
        hidden: !takes("mark_paid"),
        onClick: () => pay(bill, "mark_paid"),
      },
      {
        key: "checkout",
        label: t("billing.bills.checkout"),
        icon: "ph-credit-card",
        hidden: !(hasCheckout && takes("mark_paid")),
        onClick: () => checkout.mutate(bill.id),
      },
      {
        key: "refund",
        label: t("billing.bills.refund"),
        icon: "ph-arrow-u-up-left",
        hidden: !takes("refund"),
        onClick: () => pay(bill, "refund"),
      },
      { key: "edit", label: t("edit"), icon: "ph-pencil-simple", onClick: () => onEdit(bill) },
      { key: "delete", label: t("delete"), icon: "ph-trash", tone: "red", onClick: () => onDelete(bill) },
    ];
  };
}
