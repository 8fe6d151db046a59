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

/** A bill's amount as money: no decimals for a whole one. Empty when there is no amount. */
export function formattedAmount(
  amount: unknown,
  currency: string | null | undefined,
  language: string,
): string {
  const value = amount === null || amount === "" ? Number.NaN : Number(amount);
  if (!Number.isFinite(value)) return "";
  const code = (currency || "EUR").toUpperCase();
  try {
    return new Intl.NumberFormat(LOCALES[language] ?? "en-GB", {
      style: "currency",
      currency: code,
      ...(Number.isInteger(value)
        ? { minimumFractionDigits: 0, maximumFractionDigits: 0 }
        : { minimumFractionDigits: 2 }),
    }).format(value);
  } catch {
    return `${value} ${code}`;
  }
}

/** An IBAN as it is printed, in groups of four. */
export const groupedIban = (iban: string): string => iban.replace(/\s/g, "").replace(/(.{4})(?=.)/g, "$1 ");

/** "paid" and "refunded" are settled; a void or uncollectible bill wants no money either. */
export function billStanding(status: string | null | undefined): "paid" | "dropped" | "open" {
  if (status === "paid" || status === "refunded") return "paid";
  return status === "void" || status === "uncollectible" ? "dropped" : "open";
}
