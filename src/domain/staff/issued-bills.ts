import { now } from "@/platform/clock";
import { numberOrZero } from "../numbers";
import type { Numeric } from "../records";
import { type Reply, unwrap } from "../replies";

// Bills as a coach or a company keeps them. What their clients see of them is in `bills.ts`.

const BILL_STATUSES = ["draft", "open", "paid", "overdue", "void", "uncollectible", "refunded"] as const;
export type BillStatus = (typeof BILL_STATUSES)[number];

/** A bill that a coach or a company has sent. */
export interface Bill {
  id: string;
  number?: string | null;
  title?: string | null;
  description?: string | null;
  /** In the currency's main unit. */
  amount?: Numeric;
  currency?: string | null;
  status?: BillStatus | null;
  dueDate?: string | null;
  issuedAt?: string | null;
  paidAt?: string | null;
  clientId?: string | null;
  client?: { id?: string; name?: string | null; email?: string | null } | null;
  /** Set if the client was entered by an address that has no account. */
  clientEmail?: string | null;
  /** The issuer's own reference, such as a number in their books. */
  externalRef?: string | null;
  metadata?: { clientReportedPaidAt?: string | null } | null;
}

/** The server's totals, in one currency; bills may have others. */
export interface BillsSummary {
  currency?: string | null;
  openAmount?: number | null;
  paidAmount?: number | null;
  total?: number | null;
}

export interface BillList {
  bills?: Bill[] | null;
  summary?: BillsSummary | null;
  /** In a list for one client: the workspace in which that client's bills are managed. */
  clientBillsPlacement?: "coach" | "company" | null;
}

export type BillsReply = Reply<Bill[] | BillList>;

/** The bills of a reply, with their sums if it has any. */
export function readBillList(reply: BillsReply) {
  const list = unwrap<Bill[] | BillList>(reply);
  const { bills, summary, clientBillsPlacement }: BillList = Array.isArray(list)
    ? { bills: list }
    : (list ?? {});
  return {
    bills: Array.isArray(bills) ? bills : [],
    summary: summary ?? {},
    clientBillsPlacement: clientBillsPlacement ?? null,
  };
}

/** The totals of bills in other currencies than that of the server's totals, by currency. */
export function totalsInOtherCurrencies(
  currency: string,
  bills: readonly Bill[],
  ...statuses: readonly BillStatus[]
): [currency: string, sum: number][] {
  const sums = new Map<string, number>();
  for (const bill of bills) {
    const own = (bill.currency || currency).toUpperCase();
    if (own === currency.toUpperCase() || !statuses.includes(normalizeBillStatus(bill.status))) continue;
    sums.set(own, (sums.get(own) ?? 0) + numberOrZero(bill.amount));
  }
  return [...sums];
}

/** Normalises a status; an unknown one counts as a draft. */
export function normalizeBillStatus(value: unknown): BillStatus {
  const text = String(value || "draft").toLowerCase();
  return BILL_STATUSES.find((status) => status === text) ?? "draft";
}

const inBase36 = (value: number) => value.toString(36).toUpperCase();

/** A number for a new bill, from the current time and a random part. */
export const generateBillNumber = (prefix = "BILL", random: () => number = Math.random): string =>
  `${prefix}-${inBase36(now())}-${inBase36(Math.floor(random() * 1_000_000)).padStart(4, "0")}`;

/** The day of a bill's date in UTC, so that it is the same everywhere. */
export function billDay(date: string | null | undefined): string | null {
  const time = Date.parse(date ?? "");
  return Number.isNaN(time) ? null : new Date(time).toISOString().slice(0, 10);
}

export const addresseeOf = ({ client, clientEmail }: Pick<Bill, "client" | "clientEmail">): string =>
  client?.email || clientEmail || "";

/** The recipient of a bill: a name if there is one, else the address. */
export const billedTo = (bill: Pick<Bill, "client" | "clientEmail">): string =>
  bill.client?.name || addresseeOf(bill);

/** Whether a text can be an email address. A bill sent to "jonas@" would reach nobody. */
export const canBeAddress = (text: string): boolean => /^[^\s@]+@[^\s@]+\.[^\s@.]+$/.test(text.trim());

/** The payment actions of a bill, with the status to which each leads. */
export const PAID_BY = { mark_paid: "paid", refund: "refunded" } as const satisfies Record<
  string,
  BillStatus
>;

export type PaymentMode = keyof typeof PAID_BY;

/** Whether a payment action applies to a bill of this status. */
export const allowsPaymentMode = (status: string | null | undefined, mode: PaymentMode): boolean =>
  mode === "refund" ? status === "paid" : status !== "paid" && status !== "refunded";

/** The client has reported the payment, but it isn't confirmed yet. */
export const isReportedPaid = ({ status, metadata }: Bill): boolean =>
  (status === "open" || status === "overdue") && Boolean(metadata?.clientReportedPaidAt);

/** The request body of a bill. */
export interface BillBody {
  title: string;
  description: string;
  amount: number;
  currency: string;
  status: BillStatus;
  /** YYYY-MM-DD */
  dueDate: string | null;
  clientId?: string;
  clientEmail?: string | null;
  externalRef: string | null;
}

/** On a client's own page the bill is for that client, elsewhere for the entered address. */
export const billBody = (
  bill: Omit<Bill, "id">,
  { clientId, currency }: { clientId?: string; currency?: string | null },
): BillBody => ({
  title: bill.title?.trim() ?? "",
  description: bill.description?.trim() ?? "",
  amount: numberOrZero(bill.amount),
  currency: bill.currency || currency || "eur",
  status: bill.status ?? "open",
  dueDate: billDay(bill.dueDate),
  ...(clientId ? { clientId } : { clientEmail: addresseeOf(bill).trim() || null }),
  externalRef: bill.externalRef?.trim() || null,
});

const asAddress = (address: string | null | undefined) => address?.trim().toLowerCase() ?? "";

/** Whether a bill has the title, amount and recipient of the one that was sent. */
export const isSameBill = (
  bill: Bill,
  { title, amount, clientId, clientEmail }: Pick<BillBody, "title" | "amount" | "clientId" | "clientEmail">,
): boolean =>
  bill.title === title &&
  numberOrZero(bill.amount) === amount &&
  (clientId
    ? (bill.client?.id ?? bill.clientId) === clientId
    : asAddress(addresseeOf(bill)) === asAddress(clientEmail));
