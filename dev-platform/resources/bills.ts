import { randomUUID } from "node:crypto";
import { z } from "zod";
import { currencyFromCountry } from "@/domain/billing-countries";
import { billPaymentState } from "@/domain/bills";
import { billRows, parseBillsCsv } from "@/domain/staff/bills-file";
import {
  allowsPaymentMode,
  type BillStatus,
  billDay,
  generateBillNumber,
  type Bill as IssuedBill,
  PAID_BY,
} from "@/domain/staff/issued-bills";
import { createAccess } from "../access";
import { bodyOf, found, type Platform, queryOf, type Request, refuse, signedIn, wrapped } from "../app";
import { type Assignment, assignmentsOf } from "../assignments";
import { membershipIn, ownersOf } from "../companies";
import { notify } from "../notify";
import { peopleOf } from "../people";
import type { FieldsOf } from "../shapes";
import type { Row, Store } from "../store";
import { todayOf } from "../today";
import { payoutAccountsOf } from "./company-payouts";

export type Bill = Row & {
  /** Null if no account has the address in `clientEmail`. */
  clientId: string | null;
  clientEmail?: string | null;
  /** A coach or a company. */
  issuerId: string;
  amount: number;
  currency: string;
  title: string;
  description?: string;
  dueDate: string | null;
  status: BillStatus;
  number: string;
  externalRef?: string | null;
  clientReportedPaidAt: string | null;
  paidAt?: string | null;
  issuedAt: string;
  createdAt: string;
};

export type BankDetails = Row & { accountHolder: string; iban: string; bic: string; bankName: string };

export const billsOf = (store: Store) => store.table<Bill>("bills");
/** By the issuer's id. */
export const bankDetailsOf = (store: Store) => store.table<BankDetails>("bankDetails");

/** A company's country decides; everybody else has euros. */
export const currencyOf = (store: Store, issuerId: string): string =>
  currencyFromCountry(payoutAccountsOf(store).get(issuerId)?.countryCode);

/** The issuers whose bills the caller manages: owners have those of their company, and their own older ones. */
export function issuersFor(store: Store, me: string): [string, ...string[]] {
  const { isCompanyOwner, companyId } = peopleOf(store).get(me) ?? {};
  return isCompanyOwner && companyId ? [companyId, me] : [me];
}

/** What bills of these statuses add up to, in one currency. */
export const sumOf = (bills: readonly Bill[], currency: string, ...statuses: BillStatus[]): number =>
  bills
    .filter((bill) => statuses.includes(bill.status) && bill.currency === currency)
    .reduce((sum, { amount }) => sum + amount, 0);

/** Who receives the payment: for a company's bill its owner. */
const payeeOf = (store: Store, issuerId: string) =>
  peopleOf(store).get(issuerId) ?? ownersOf(store, issuerId)[0];

/** The bill with its current status: an unpaid one is overdue once the caller's day is past the due date. */
export const withCurrentStatus = (c: Request, bill: Bill): Bill =>
  bill.status === "open" && bill.dueDate && bill.dueDate < todayOf(c) ? { ...bill, status: "overdue" } : bill;

/** Notifies the client of a bill that has to be paid. */
function notifyOfBill(store: Store, { id, clientId, status, title }: Bill): void {
  if (clientId && (status === "open" || status === "overdue"))
    notify(store, clientId, {
      type: "client_bill_created",
      title: "New bill",
      body: title,
      relatedId: id,
    });
}

/** The account with an address, if it is or was a client of the issuer. The address alone proves nothing. */
function clientWith(
  { store, accounts }: Pick<Platform, "store" | "accounts">,
  email: string | null | undefined,
  issuerId: string,
): string | null {
  const person = email?.includes("@") ? peopleOf(store).get(accounts.find(email)?.id ?? "") : undefined;
  if (!person) return null;
  const isCoached = (one: Assignment) =>
    one.clientId === person.id &&
    one.coachId === issuerId &&
    (one.status !== "pending" || one.isFormer === true);
  const isClient = membershipIn(store, issuerId, person) !== null || assignmentsOf(store).find(isCoached);
  return isClient ? person.id : null;
}

/** Middleware that runs after each change: bills for an address reach its account once the person is a client. */
export const deliverBills = ({ api, store, accounts }: Platform): void =>
  void api.use(async (c, next) => {
    await next();
    if (c.req.method === "GET") return;
    const bills = billsOf(store);
    for (const { id, issuerId, clientId, clientEmail } of bills.all()) {
      const reader = clientId ? null : clientWith({ store, accounts }, clientEmail, issuerId);
      const bill = reader && bills.update(id, { clientId: reader, clientEmail: null });
      if (bill) notifyOfBill(store, bill);
    }
  });

const STATUSES = ["draft", "open", "paid", "overdue", "void", "uncollectible", "refunded"] as const;

const changeSchema = z.object({
  title: z.string().trim().min(1).optional(),
  description: z.string().optional(),
  amount: z.number().nonnegative().optional(),
  currency: z.string().length(3).toLowerCase().optional(),
  status: z.enum(STATUSES).optional(),
  dueDate: z.iso.date().nullish(),
  clientId: z.string().optional(),
  clientEmail: z.string().trim().nullish(),
  externalRef: z.string().nullish(),
} satisfies FieldsOf<IssuedBill, "number" | "issuedAt" | "paidAt" | "client" | "metadata">);
const newSchema = z.union([
  z.object({ action: z.literal("import"), csv: z.string() }),
  changeSchema.required({ title: true, amount: true }),
]);
const stepSchema = z.object({ mode: z.enum(["mark_paid", "refund", "remind"]) });
const listSchema = z.object({ clientId: z.string().optional() });

export function registerBills({ api, store, accounts }: Platform): void {
  const bills = billsOf(store);
  const people = peopleOf(store);
  const { readingOf } = createAccess({ store });

  const issued = (c: Request): Bill => {
    const issuers = issuersFor(store, signedIn(c));
    const bill = bills.get(c.req.param("id") ?? "");
    return found(bill && issuers.includes(bill.issuerId) ? bill : null, "Bill");
  };

  const shown = (c: Request, issuedBill: Bill) => {
    const { clientReportedPaidAt, issuerId: _issuer, ...bill } = withCurrentStatus(c, issuedBill);
    const { id, name, email } = accounts.get(bill.clientId ?? "") ?? {};
    return { ...bill, client: id ? { id, name, email } : null, metadata: { clientReportedPaidAt } };
  };

  /** The recipient of a bill: an account, or an address whose owner may become a client later. */
  const addressee = (
    issuerId: string,
    { clientId, clientEmail }: { clientId?: string; clientEmail?: string | null },
  ) => {
    if (clientId) return { clientId: found(accounts.get(clientId), "Client").id, clientEmail: null };
    if (clientEmail === undefined) return {};
    const reader = clientWith({ store, accounts }, clientEmail, issuerId);
    return { clientId: reader, clientEmail: reader ? null : clientEmail };
  };

  const write = (
    issuerId: string,
    { number, ...fields }: Partial<Bill> & { title: string; amount: number },
  ) => {
    const now = new Date().toISOString();
    const isTaken = bills.find((bill) => bill.issuerId === issuerId && bill.number === number);
    const bill = bills.put({
      clientId: null,
      currency: currencyOf(store, issuerId),
      status: "open",
      dueDate: null,
      clientReportedPaidAt: null,
      ...fields,
      id: randomUUID(),
      number: number && !isTaken ? number : generateBillNumber(),
      issuerId,
      issuedAt: now,
      createdAt: now,
    });
    notifyOfBill(store, bill);
    return bill;
  };

  api.get("/bills", (c) => {
    const issuers = issuersFor(store, signedIn(c));
    const { clientId } = queryOf(c, listSchema);
    const isMeant = (bill: Bill) => !clientId || bill.clientId === clientId;
    const list = bills
      .filter((bill) => issuers.includes(bill.issuerId) && isMeant(bill))
      .sort((a, b) => b.issuedAt.localeCompare(a.issuedAt));
    const currency = currencyOf(store, issuers[0]);
    const companyId = people.get(signedIn(c))?.companyId;
    const isBilledByCompany = bills.find((bill) => isMeant(bill) && bill.issuerId === companyId);
    return c.json(
      wrapped({
        bills: list.map((bill) => shown(c, bill)),
        summary: {
          currency,
          openAmount: sumOf(list, currency, "open", "overdue"),
          paidAmount: sumOf(list, currency, "paid"),
          total: list.length,
        },
        ...(clientId && { clientBillsPlacement: isBilledByCompany ? "company" : "coach" }),
      }),
    );
  });

  api.post("/bills", async (c) => {
    const [issuerId] = issuersFor(store, signedIn(c));
    if (people.get(signedIn(c))?.role === "client") refuse(403, "Clients write no bills", "FORBIDDEN");
    const body = await bodyOf(c, newSchema);
    if (!("csv" in body))
      return c.json(wrapped(shown(c, write(issuerId, { ...body, ...addressee(issuerId, body) }))), 201);
    const rows = readable(body.csv, currencyOf(store, issuerId));
    if (rows.length === 0) refuse(400, "No bill with a title and an amount in this text", "NO_BILLS");
    const made = rows.map((row) =>
      write(issuerId, {
        ...row,
        number: row.number ?? undefined,
        dueDate: billDay(row.dueDate),
        paidAt: billDay(row.paidAt),
        ...addressee(issuerId, row),
      }),
    );
    return c.json(wrapped({ bills: made.map((bill) => shown(c, bill)) }), 201);
  });

  api.patch("/bills/:id", async (c) => {
    const before = issued(c);
    const fields = await bodyOf(c, changeSchema);
    // The form sends the address again: whoever has the bill keeps it, even as a client of somebody else by now.
    const isSameClient = before.clientId && accounts.find(fields.clientEmail ?? "")?.id === before.clientId;
    const reader = isSameClient ? { clientEmail: null } : addressee(before.issuerId, fields);
    const bill = { ...before, ...fields, ...reader };
    // With a new due date the form still sends the status that it has read.
    if (bill.status === "overdue" && bill.dueDate !== before.dueDate) bill.status = "open";
    // A payment that the client has reported was for the old bill.
    const asksAnew =
      bill.amount !== before.amount || bill.currency !== before.currency || bill.clientId !== before.clientId;
    if (asksAnew) notifyOfBill(store, bill);
    return c.json(wrapped(shown(c, bills.put(asksAnew ? { ...bill, clientReportedPaidAt: null } : bill))));
  });

  api.delete("/bills/:id", (c) => {
    const { id } = issued(c);
    bills.remove(id);
    return c.json(wrapped({ id }));
  });

  api.get("/bills/mine", (c) => {
    const me = signedIn(c);
    // Only the issuer sees drafts.
    const mine = bills.filter(({ clientId, status }) => clientId === me && status !== "draft");
    mine.sort((a, b) => b.issuedAt.localeCompare(a.issuedAt));
    return c.json(wrapped(mine.map((bill) => withCurrentStatus(c, bill))));
  });

  api.get("/bills/:id/payment-details", (c) => {
    const { issuerId, ...bill } = withCurrentStatus(c, found(bills.get(c.req.param("id")), "Bill"));
    readingOf(c, found(bill.clientId, "Client"));
    const { id: _id, ...payee } = bankDetailsOf(store).get(payeeOf(store, issuerId)?.id ?? "") ?? { id: "" };
    return c.json(wrapped({ ...bill, payee: "iban" in payee ? payee : null }));
  });

  api.post("/bills/:id/report-paid", (c) => {
    const bill = bills.get(c.req.param("id"));
    const { id, issuerId, title, status, clientReportedPaidAt } = found(
      bill?.clientId === signedIn(c) ? bill : null,
      "Bill",
    );
    if (billPaymentState(status) === "dropped")
      refuse(409, "This bill needn't be paid any more", "WRONG_STATUS");
    const at = clientReportedPaidAt ?? new Date().toISOString();
    bills.update(id, { clientReportedPaidAt: at });
    const payee = payeeOf(store, issuerId);
    if (!clientReportedPaidAt && payee)
      notify(store, payee.id, {
        type: "bill_client_reported_paid",
        title: "A client says that a bill is paid",
        body: title,
        relatedId: id,
      });
    return c.json(wrapped({ clientReportedPaidAt: at }));
  });

  api.post("/bills/:id", async (c) => {
    const { id, clientId, title, status } = issued(c);
    const { mode } = await bodyOf(c, stepSchema);
    if (mode === "remind") {
      const type = "client_bill_reminder";
      if (clientId)
        notify(store, clientId, { type, title: "A bill waits for you", body: title, relatedId: id });
      return c.json(wrapped({ id }));
    }
    if (!allowsPaymentMode(status, mode)) refuse(409, `This bill is ${status}`, "WRONG_STATUS");
    const paidAt = mode === "mark_paid" ? new Date().toISOString() : bills.get(id)?.paidAt;
    const bill = bills.update(id, { status: PAID_BY[mode], paidAt });
    return c.json(wrapped(shown(c, found(bill, "Bill"))));
  });
}

const isDay = (text: string) => z.iso.date().safeParse(text).success;

/** A readable error for the first invalid row of the file, or null. */
function errorIn(csv: string): string | null {
  for (const { number, cell, amount, beyond } of billRows(csv)) {
    const currency = cell("currency");
    if (beyond) return `Row ${number}: "${beyond}" is beyond the last column. Write amounts like 1200.50`;
    if (!cell("title")) return `Row ${number} has no title`;
    if (!Number.isFinite(amount) || amount < 0)
      return `Row ${number}: "${cell("amount")}" is no amount. Write it like 1200.50`;
    if (currency && !/^[a-z]{3}$/i.test(currency))
      return `Row ${number}: "${currency}" is no currency like EUR`;
    const day = [cell("dueDate"), cell("paidAt")].find((date) => date && !isDay(date.slice(0, 10)));
    if (day) return `Row ${number}: "${day}" is no day. Write it like 2027-02-05`;
  }
  return null;
}

/** Parses a CSV file of bills. One invalid row rejects the whole file, since it would be skipped or misread. */
function readable(csv: string, currency: string) {
  try {
    const fault = errorIn(csv);
    if (fault) throw new Error(fault);
    return parseBillsCsv(csv, currency);
  } catch (error) {
    return refuse(400, (error as Error).message, "INVALID_CSV");
  }
}
