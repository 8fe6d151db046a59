import { z } from "zod";
import { createAccess } from "../access";
import { bodyOf, found, type Platform, signedIn, wrapped } from "../app";
import { notify } from "../notify";
import type { Row, Store } from "../store";

export type Bill = Row & {
  clientId: string;
  issuerId: string;
  amount: number;
  currency: string;
  title: string;
  dueDate: string | null;
  status: string;
  number: string;
  clientReportedPaidAt: string | null;
  issuedAt: string;
  createdAt: string;
};

export type BankDetails = Row & { accountHolder: string; iban: string; bic: string; bankName: string };

export const billsOf = (store: Store) => store.table<Bill>("bills");
/** By the issuer's id. */
export const bankDetailsOf = (store: Store) => store.table<BankDetails>("bankDetails");

export function registerBills({ api, store }: Platform): void {
  const bills = billsOf(store);
  const { subjectOf } = createAccess({ store });

  api.get("/bills/mine", (c) => {
    const me = signedIn(c);
    // Whoever writes a bill sends it once it is ready.
    const mine = bills.filter(({ clientId, status }) => clientId === me && status !== "draft");
    return c.json(wrapped(mine.sort((a, b) => b.issuedAt.localeCompare(a.issuedAt))));
  });

  api.get("/bills/:id/payment-details", (c) => {
    const { issuerId, ...bill } = found(bills.get(c.req.param("id")), "Bill");
    subjectOf(c, bill.clientId);
    const { id: _id, ...payee } = bankDetailsOf(store).get(issuerId) ?? { id: "" };
    return c.json(wrapped({ ...bill, payee: "iban" in payee ? payee : null }));
  });

  api.post("/bills/:id/report-paid", (c) => {
    const bill = bills.get(c.req.param("id"));
    const { id, clientReportedPaidAt } = found(bill?.clientId === signedIn(c) ? bill : null, "Bill");
    const at = clientReportedPaidAt ?? new Date().toISOString();
    bills.update(id, { clientReportedPaidAt: at });
    return c.json(wrapped({ clientReportedPaidAt: at }));
  });

  api.post("/bills/:id", async (c) => {
    const me = signedIn(c);
    await bodyOf(c, z.object({ mode: z.literal("remind") }));
    const bill = bills.get(c.req.param("id"));
    const { id, clientId, title } = found(bill?.issuerId === me ? bill : null, "Bill");
    notify(store, clientId, {
      type: "client_bill_reminder",
      title: "A bill waits for you",
      body: title,
      relatedId: id,
    });
    return c.json(wrapped({ id }));
  });
}
