import { fromIsoDate } from "@/domain/dates";
import { dateFormatFor } from "@/domain/formatters";
import { numberOrZero } from "@/domain/numbers";
import { type Bill, type BillStatus, billDay, isReportedPaid } from "@/domain/staff/issued-bills";
import { type Translate, textOr } from "@/i18n/translate";
import { money } from "@/ui/forms/money";
import type { LibraryColumn } from "@/ui/staff/lists/library-column";
import { StatusPill, type StatusTone } from "@/ui/staff/lists/StatusPill";

const TONES: Readonly<Record<BillStatus, StatusTone>> = {
  draft: "neutral",
  open: "amber",
  paid: "green",
  overdue: "red",
  void: "neutral",
  uncollectible: "red",
  refunded: "neutral",
};

function statusPill(bill: Bill, t: Translate) {
  if (isReportedPaid(bill))
    return <StatusPill tone="green" label={t("mobile.billPayment.clientReportedPaid")} />;
  const { status } = bill;
  return status ? (
    <StatusPill tone={TONES[status]} label={textOr(t, `billing.bills.statusValue.${status}`, status)} />
  ) : null;
}

const DAY = { day: "numeric", month: "numeric", year: "numeric" } as const;

interface ColumnTexts {
  t: Translate;
  locale: string;
  /** For bills without a currency of their own. */
  currency: string;
}

/** Status, due date and amount of a bill. */
export const billColumns = ({ t, locale, currency }: ColumnTexts): LibraryColumn<Bill>[] => [
  {
    key: "status",
    label: t("billing.bills.status"),
    sortValue: ({ status }) => status ?? "",
    render: (bill) => statusPill(bill, t),
  },
  {
    key: "dueDate",
    label: t("billing.bills.dueDate"),
    sortValue: ({ dueDate }) => Date.parse(dueDate ?? "") || 0,
    render: ({ dueDate }) => {
      const day = billDay(dueDate);
      return day ? dateFormatFor(locale, DAY).format(fromIsoDate(day)) : "—";
    },
  },
  {
    key: "amount",
    label: t("billing.bills.amount"),
    sortValue: ({ amount }) => numberOrZero(amount),
    render: (bill) => money(bill.amount, bill.currency || currency),
  },
];
