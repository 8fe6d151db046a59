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
  /** Where the client was named by an address that nobody here has. */
  clientEmail?: string | null;
  /** The issuer's own reference, such as a number in their books. */
  externalRef?: string | null;
  metadata?: { clientReportedPaidAt?: string | null } | null;
}

/** The sums are the server's: bills may be in several currencies. */
export interface BillsSummary {
  currency?: string | null;
  openAmount?: number | null;
  paidAmount?: number | null;
  total?: number | null;
}

export interface BillList {
  bills?: Bill[] | null;
  summary?: BillsSummary | null;
  /** In a list for one client: who has that client's bills among their pages. */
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

/** What bills in other currencies than that of the server's sums add up to, by currency. */
export function sumsBeside(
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

/** The status that a text means; anything else is a draft. */
export function normalizeBillStatus(value: unknown): BillStatus {
  const text = String(value || "draft").toLowerCase();
  return BILL_STATUSES.find((status) => status === text) ?? "draft";
}

const inBase36 = (value: number) => value.toString(36).toUpperCase();

/** A number for a new bill: when it was written, and a little chance. */
export const generateBillNumber = (prefix = "BILL", random: () => number = Math.random): string =>
  `${prefix}-${inBase36(now())}-${inBase36(Math.floor(random() * 1_000_000)).padStart(4, "0")}`;

/** The day of a bill's date, the same wherever it is read. */
export function billDay(date: string | null | undefined): string | null {
  const time = Date.parse(date ?? "");
  return Number.isNaN(time) ? null : new Date(time).toISOString().slice(0, 10);
}

export const addresseeOf = ({ client, clientEmail }: Pick<Bill, "client" | "clientEmail">): string =>
  client?.email || clientEmail || "";

/** Whom a bill is for, by name where there is one. */
export const billedTo = (bill: Pick<Bill, "client" | "clientEmail">): string =>
  bill.client?.name || addresseeOf(bill);

/** Whether a mail could go there. Nobody would get a bill for "jonas@". */
export const canBeAddress = (text: string): boolean => /^[^\s@]+@[^\s@]+\.[^\s@.]+$/.test(text.trim());

/** What changes the money of a bill, and the status that it leads to. */
export const PAID_BY = { mark_paid: "paid", refund: "refunded" } as const satisfies Record<
  string,
  BillStatus
>;

export type PaymentMode = keyof typeof PAID_BY;

/** Whether a bill takes that step. */
export const takesPayment = (status: string | null | undefined, mode: PaymentMode): boolean =>
  mode === "refund" ? status === "paid" : status !== "paid" && status !== "refunded";

/** The client says that the money is on its way, and nobody has confirmed it. */
export const isReportedPaid = ({ status, metadata }: Bill): boolean =>
  (status === "open" || status === "overdue") && Boolean(metadata?.clientReportedPaidAt);

/** A bill as it is sent. */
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

/** Among one client's pages a bill is for that client, elsewhere for whoever has the address. */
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

/** Whether a bill is what was sent, as far as a client would notice. */
export const isSameBill = (
  bill: Bill,
  { title, amount, clientId, clientEmail }: Pick<BillBody, "title" | "amount" | "clientId" | "clientEmail">,
): boolean =>
  bill.title === title &&
  numberOrZero(bill.amount) === amount &&
  (clientId
    ? (bill.client?.id ?? bill.clientId) === clientId
    : asAddress(addresseeOf(bill)) === asAddress(clientEmail));
