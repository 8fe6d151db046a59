import { View } from "react-native";
import { billsToCsv } from "@/domain/staff/bills-file";
import { type Bill, type BillStatus, readBillList, sumsBeside } from "@/domain/staff/issued-bills";
import { useBills, useDeleteBill } from "@/hooks/billing";
import { useReadings } from "@/hooks/readings";
import { useSteadyCallback } from "@/hooks/steady-callback";
import { useI18n } from "@/i18n/provider";
import { shareTextFile } from "@/platform/share-file";
import { money } from "@/ui/forms/money";
import { toast } from "@/ui/notices/toast";
import { AdminButton } from "@/ui/staff/AdminButton";
import { DeleteConfirmModal } from "@/ui/staff/DeleteConfirmModal";
import { StatStrip } from "@/ui/staff/stats/StatStrip";
import { Text } from "@/ui/Text";
import { useOpened } from "@/ui/use-opened";
import { useOpening } from "@/ui/use-opening";
import { BillEditor } from "./BillEditor";
import { BillTable } from "./BillTable";
import { ImportBillsModal } from "./ImportBillsModal";
import { RefundQuestion } from "./RefundQuestion";

export interface BillsPanelProps {
  /** Shows the bills of one client; new ones are for them. */
  clientId?: string;
  /** The bills can be looked at and exported, no more. */
  readOnly?: boolean;
}

/** The bills that a coach or a company has sent: what they add up to, how each stands, and what is to be done about it. */
export function BillsPanel({ clientId, readOnly = false }: BillsPanelProps) {
  const { t } = useI18n();
  const list = useBills(clientId ? { clientId } : undefined);
  const { isFailed, isUnknown, retry } = useReadings({ list });
  const tryAgain = useSteadyCallback(retry);
  const { bills, summary } = readBillList(list.data);
  const currency = (summary.currency || "eur").toUpperCase();
  /** The server sums the bills in the present currency; older ones may be in another. */
  const sums = (sum: number | null | undefined, ...statuses: BillStatus[]) =>
    isUnknown
      ? "—"
      : [
          money(sum, currency),
          ...sumsBeside(currency, bills, ...statuses).map(([other, beside]) => money(beside, other)),
        ];

  const { opened: editing, open: openEditor, close: closeEditor } = useOpening<{ bill: Bill | null }>();
  const { shown: edited, opening } = useOpened(editing);
  const edit = useSteadyCallback((bill: Bill | null) => openEditor({ bill }));
  const { isOpen: isImporting, open: importBills, close: closeImport } = useOpening();
  const { opened: refunding, open: askToRefund, close: closeRefund } = useOpening<Bill>();
  const { opened: deleting, open: askToDelete, close: closeQuestion } = useOpening<Bill>();
  const { shown: deleted } = useOpened(deleting);
  const remove = useDeleteBill({ tellFailure: true });

  const exportCsv = async () => {
    try {
      await shareTextFile("korvane-bills.csv", billsToCsv(bills), "text/csv");
    } catch {
      toast.error(t("common.error"));
    }
  };

  return (
    <View className="gap-12">
      <View className="gap-8">
        {readOnly ? null : (
          <AdminButton
            variant="primary"
            size="full"
            startIcon="ph-plus"
            // Their list says in which currency new ones are.
            disabled={isUnknown}
            onPress={() => edit(null)}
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
              onPress={() => importBills(true)}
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
            value: sums(summary.openAmount, "open", "overdue"),
          },
          {
            key: "paid",
            label: t("billing.bills.paidAmount"),
            value: sums(summary.paidAmount, "paid"),
          },
          {
            key: "count",
            label: t("billing.bills.count"),
            value: isUnknown ? "—" : String(summary.total ?? bills.length),
          },
        ]}
      />
      <BillTable
        bills={bills}
        currency={currency}
        loading={isUnknown && !isFailed}
        isFailed={isFailed}
        onRetry={tryAgain}
        ofOneClient={Boolean(clientId)}
        readOnly={readOnly}
        onEdit={edit}
        onRefund={askToRefund}
        onDelete={askToDelete}
      />
      {summary.currency && !readOnly ? (
        <Text className="text-12 text-m-muted">{t("billing.payouts.billsCurrencyLine", { currency })}</Text>
      ) : null}

      {edited ? (
        <BillEditor
          key={opening}
          open={editing !== null}
          onClose={closeEditor}
          bill={bills.find(({ id }) => id === edited.bill?.id) ?? edited.bill}
          clientId={clientId}
          currency={summary.currency}
        />
      ) : null}
      <ImportBillsModal open={isImporting} onClose={closeImport} />
      <RefundQuestion bill={refunding} currency={currency} onClose={closeRefund} />
      <DeleteConfirmModal
        open={deleting !== null}
        onClose={closeQuestion}
        onConfirm={() => deleting && remove.mutate(deleting.id, { onSuccess: closeQuestion })}
        pending={remove.isPending}
        locked={remove.isPending}
        title={t("billing.bills.deleteTitle")}
        message={t("billing.bills.deleteBody", { number: deleted?.number ?? "" })}
      />
    </View>
  );
}
