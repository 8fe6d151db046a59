import { View } from "react-native";
import { billsToCsv } from "@/domain/staff/bills-file";
import {
  type Bill,
  type BillStatus,
  readBillList,
  totalsInOtherCurrencies,
} from "@/domain/staff/issued-bills";
import { useBills, useDeleteBill } from "@/hooks/billing";
import { useQueryStatus } from "@/hooks/query-status";
import { useStableCallback } from "@/hooks/stable-callback";
import { useI18n } from "@/i18n/provider";
import { shareTextFile } from "@/platform/files/share-file";
import { money } from "@/ui/forms/money";
import { toast } from "@/ui/notices/toast";
import { AdminButton } from "@/ui/staff/AdminButton";
import { DeleteConfirmModal } from "@/ui/staff/DeleteConfirmModal";
import { StatStrip } from "@/ui/staff/stats/StatStrip";
import { Text } from "@/ui/Text";
import { useDisclosure } from "@/ui/use-disclosure";
import { useRetainedValue } from "@/ui/use-retained-value";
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

/** The bills that a coach or a company has sent, with sums, status and actions. */
export function BillsPanel({ clientId, readOnly = false }: BillsPanelProps) {
  const { t } = useI18n();
  const list = useBills(clientId ? { clientId } : undefined);
  const { isFailed, isUnknown, retry } = useQueryStatus({ list });
  const tryAgain = useStableCallback(retry);
  const { bills, summary } = readBillList(list.data);
  const currency = (summary.currency || "eur").toUpperCase();
  /** The server's sum covers only bills in the current currency. Sums of older bills in others are shown beside it. */
  const sums = (sum: number | null | undefined, ...statuses: BillStatus[]) =>
    isUnknown
      ? "—"
      : [
          money(sum, currency),
          ...totalsInOtherCurrencies(currency, bills, ...statuses).map(([other, beside]) =>
            money(beside, other),
          ),
        ];

  const { opened: editing, open: openEditor, close: closeEditor } = useDisclosure<{ bill: Bill | null }>();
  const { shown: edited, opening } = useRetainedValue(editing);
  const edit = useStableCallback((bill: Bill | null) => openEditor({ bill }));
  const { isOpen: isImporting, open: importBills, close: closeImport } = useDisclosure();
  const { opened: refunding, open: askToRefund, close: closeRefund } = useDisclosure<Bill>();
  const { opened: deleting, open: askToDelete, close: closeQuestion } = useDisclosure<Bill>();
  const { shown: deleted } = useRetainedValue(deleting);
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
            // The list has to be loaded, as it says in which currency new bills are.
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
