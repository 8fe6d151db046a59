import type { TextKey } from "@/i18n/translate";
import type { Numeric } from "./records";

/** What a client needs to pay a bill by bank transfer. */
export interface BillPaymentDetails {
  /** In the currency's main unit. */
  amount?: Numeric;
  currency?: string | null;
  title?: string | null;
  dueDate?: string | null;
  status?: string | null;
  /** Goes into the transfer as its reference. */
  number?: string | null;
  clientReportedPaidAt?: string | null;
  payee?: {
    accountHolder?: string | null;
    iban?: string | null;
    bic?: string | null;
    bankName?: string | null;
  } | null;
}

const LOCALES: Readonly<Record<string, string>> = { ar: "ar-u-nu-latn", de: "de-AT" };

/** Null where the device knows no such currency. */
function asMoney(value: number, currency: string, language: string): string | null {
  try {
    return new Intl.NumberFormat(LOCALES[language] ?? "en-GB", {
      style: "currency",
      currency,
      ...(Number.isInteger(value)
        ? { minimumFractionDigits: 0, maximumFractionDigits: 0 }
        : { minimumFractionDigits: 2 }),
    }).format(value);
  } catch {
    return null;
  }
}

/** A bill's amount as money: no decimals for a whole one. Empty when there is no amount. */
export function formattedAmount(
  amount: unknown,
  currency: string | null | undefined,
  language: string,
  unknownCurrency = (value: number, code: string) => `${value} ${code}`,
): string {
  const value = amount === null || amount === "" ? Number.NaN : Number(amount);
  if (!Number.isFinite(value)) return "";
  const code = (currency || "EUR").toUpperCase();
  return asMoney(value, code, language) ?? unknownCurrency(value, code);
}

/** Whether two versions of a bill have the same amount and currency. */
export const hasSameAmount = (
  a: Pick<BillPaymentDetails, "amount" | "currency">,
  b: Pick<BillPaymentDetails, "amount" | "currency">,
): boolean => formattedAmount(a.amount, a.currency, "en") === formattedAmount(b.amount, b.currency, "en");

/** An IBAN as it is printed, in groups of four. */
export const groupedIban = (iban: string): string => iban.replace(/\s/g, "").replace(/(.{4})(?=.)/g, "$1 ");

/** "paid" and "refunded" are settled; a void or uncollectible bill wants no money either. */
export function billPaymentState(status: string | null | undefined): "paid" | "dropped" | "open" {
  if (status === "paid" || status === "refunded") return "paid";
  return status === "void" || status === "uncollectible" ? "dropped" : "open";
}

/** A bill as the client's list shows it. */
export interface ClientBill {
  id: string;
  title?: string | null;
  amount?: Numeric;
  currency?: string | null;
  status?: string | null;
  dueDate?: string | null;
  issuedAt?: string | null;
  clientReportedPaidAt?: string | null;
}

/** The client still has to do something about it. */
export const isBillOpen = (bill: ClientBill | null | undefined): boolean =>
  (bill?.status === "open" || bill?.status === "overdue") && !bill.clientReportedPaidAt;

/** The status of a bill for the client: the coach's confirmation outranks the client's own report. */
export function clientBillStatusKey({ status, clientReportedPaidAt }: ClientBill): TextKey {
  if (status === "paid" || status === "refunded") return `mobile.billPayment.status.${status}`;
  if (status === "void" || status === "uncollectible") return `billing.bills.statusValue.${status}`;
  if (clientReportedPaidAt) return "mobile.billPayment.status.reported";
  return status === "overdue" ? "mobile.billPayment.status.overdue" : "mobile.billPayment.status.open";
}
