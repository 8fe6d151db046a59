import { type QueryClient, useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import { failureStatus } from "@/data/device/failure-kinds";
import { serially } from "@/data/serially";
import { billing } from "@/data/server/endpoints/billing";
import { coach } from "@/data/server/endpoints/coach";
import { platform } from "@/data/server/endpoints/platform";
import { queryKeys } from "@/data/server/query-keys";
import { type BillPaymentDetails, hasSameAmount } from "@/domain/bills";
import { readPaymentsLive } from "@/domain/payments-live";
import type { BankDetails, PaymentsConnectStatus } from "@/domain/records";
import { type Reply, statsPayload, unwrap } from "@/domain/replies";
import { findImports } from "@/domain/staff/bills-file";
import {
  type Bill,
  type BillBody,
  type BillsReply,
  billBody,
  isSameBill,
  PAID_BY,
  type PaymentMode,
  readBillList,
} from "@/domain/staff/issued-bills";
import { inRecord } from "@/sync/cache/in-reply";
import { useRead } from "./core/read";
import type { ReadOptions } from "./core/read-options";
import { byId, type WithId } from "./core/with-id";
import { useOptimisticWrite, useWrite, type WriteOptions } from "./core/write";
import { useStaffWrite } from "./staff/staff-write";

// The coach's home tells who has yet to pay.
const BILLS = [queryKeys.billingBillsAll, queryKeys.coachBusinessSummary];
const BILLS_AND_REVENUE = [...BILLS, queryKeys.coachRevenueOverview];

/** The bills that a coach or a company has sent. */
export const useBills = (params?: { clientId: string }, options?: ReadOptions) =>
  useRead(queryKeys.bills(params), () => billing.listBills(params), options);

/** The bills addressed to the signed-in client. */
export const useMyBills = (options?: ReadOptions) =>
  useRead(queryKeys.myBills, () => billing.myBills(), options);

/**
 * For a bill that was deleted or belongs to somebody else by now: the cached bill as "void", so that it asks for no
 * money. Any other error is rethrown.
 */
function voidCopy(client: QueryClient, id: string, error: unknown): BillPaymentDetails {
  if (![403, 404, 410].includes(failureStatus(error))) throw error;
  const kept = unwrap(client.getQueryData<Reply<BillPaymentDetails>>(queryKeys.billPaymentDetails(id)));
  void client.invalidateQueries({ queryKey: queryKeys.myBills });
  return { ...kept, status: "void" };
}

export function useBillPaymentDetails(billId?: string | null, options?: ReadOptions) {
  const client = useQueryClient();
  const id = billId ?? "";
  return useRead<Reply<BillPaymentDetails>>(
    queryKeys.billPaymentDetails(billId),
    () => billing.billPaymentDetails(id).catch((error) => voidCopy(client, id, error)),
    { needs: [billId], ...options },
  );
}

export const useCoachBankDetails = (options?: ReadOptions) =>
  useRead(queryKeys.coachBankDetails, () => billing.bankDetails(), options);

/**
 * The status of the company's payouts. They are set up in the browser, so the status is refetched on each return to the
 * app.
 */
export const usePaymentsConnect = (options?: ReadOptions) =>
  useRead(queryKeys.paymentsConnect, () => billing.connectStatus(), {
    refetchOnWindowFocus: "always",
    ...options,
  });

/** The platform's feature flags for the signed-in user. */
export const usePlatformFlags = (options?: ReadOptions) =>
  useRead(["platform", "flags"], () => platform.flags(), { staleTime: 30_000, ...options });

/** Whether payments are enabled on this platform; false until that is known. */
export const usePaymentsLive = (options?: ReadOptions): boolean =>
  readPaymentsLive(usePlatformFlags(options).data);

const scopeOf = ({ clientId }: { clientId?: string }) => (clientId ? { clientId } : undefined);

const billsIn = (reply: BillsReply): Bill[] => readBillList(reply).bills;

const listFor = (scope: { clientId: string } | undefined) => ({
  queryKey: queryKeys.bills(scope),
  read: () => billing.listBills(scope),
});

/** One instance per form, to tell a retry from another bill: every month's may have the same title and amount. */
export function useCreateBill(options?: WriteOptions<BillBody>) {
  const [form] = useState(() => ({}));
  return useStaffWrite(
    {
      write: (bill: BillBody) => billing.createBill(bill),
      // Deduplicates retries: the client would get a second bill.
      dedupe: {
        list: (bill: BillBody) => ({ ...listFor(scopeOf(bill)), records: billsIn }),
        same: isSameBill,
        form,
        change: (id, changes, { clientId, currency }) => changeBill({ id, clientId, currency, changes }),
      },
      // After a lost response the bill must show in the list, or the user would write it again.
      settled: BILLS_AND_REVENUE,
    },
    options,
  );
}

export const useImportBills = (options?: WriteOptions<{ csv: string }>) =>
  useStaffWrite(
    {
      write: (bills: { csv: string }) => billing.importBills(bills),
      dedupe: {
        list: ({ csv }: { csv: string }) => ({
          ...listFor(undefined),
          kind: "import",
          records: (reply: BillsReply) => findImports(billsIn(reply), csv),
        }),
        same: () => true,
      },
      // The bills may be there although the response got lost.
      settled: BILLS,
    },
    options,
  );

/** A mutex per bill: an edit sends back fields that a payment changes. */
const withBillLock = <Answer>(id: string, job: () => Promise<Answer>) => serially(`bill ${id}`, job);

const readBill = async (id: string, scope?: { clientId: string }): Promise<Bill | undefined> =>
  billsIn(await billing.listBills(scope)).find((bill) => bill.id === id);

interface BillChange {
  id: string;
  /** The client on whose pages the bill is edited. */
  clientId?: string;
  /** The default for a bill without a currency. */
  currency?: string | null;
  changes: Partial<BillBody>;
}

/**
 * Changes a bill. The request replaces the whole bill, so the untouched fields are fetched just before: it may have
 * been paid since.
 */
const changeBill = ({ id, changes, ...place }: BillChange) =>
  withBillLock(id, async () => {
    const bill = await readBill(id, scopeOf(place));
    return billing.updateBill(id, { ...(bill && billBody(bill, place)), ...changes });
  });

export const useUpdateBill = (options?: WriteOptions<BillChange>) =>
  useStaffWrite({ write: changeBill, settled: BILLS }, options);

export const useDeleteBill = (options?: WriteOptions<string>) =>
  useStaffWrite({ write: (id: string) => billing.deleteBill(id), settled: BILLS }, options);

interface Payment {
  id: string;
  mode: PaymentMode;
}

/** The bill if it already has the status that this payment leads to, else null. */
async function billAfter({ id, mode }: Payment): Promise<Bill | null> {
  const bill = await readBill(id);
  return bill?.status === PAID_BY[mode] ? bill : null;
}

/**
 * Marks a bill as paid, or refunds it. Money must not go back twice, so the bill is checked before (an earlier try may
 * have succeeded) and after an error (the user would then pay by hand).
 */
export const usePayBill = (options?: WriteOptions<Payment>) =>
  useStaffWrite(
    {
      write: (payment: Payment) =>
        withBillLock(payment.id, async () => {
          const { id, mode } = payment;
          const payNow = () =>
            billing.payBill(id, { mode }).catch(async (error) => {
              const bill = await billAfter(payment).catch(() => null);
              if (!bill) throw error;
              return bill;
            });
          return (await billAfter(payment)) ?? payNow();
        }),
      settled: BILLS_AND_REVENUE,
    },
    options,
  );

/** Returns the URL of the checkout page for paying the bill by card. */
export const useCheckoutBill = (options?: WriteOptions<string, string>) =>
  useWrite(
    {
      write: async (id: string) => {
        const reply = await billing.payBill(id, { mode: "checkout" });
        const { url } = statsPayload(reply);
        // Without a message: the screen has its own text.
        if (!url) throw new Error("");
        return url;
      },
    },
    options,
  );

export const useRemindBill = (options?: WriteOptions<string>) =>
  useWrite({ write: (id: string) => billing.payBill(id, { mode: "remind" }) }, options);

interface PaidBill {
  id: string;
  /** The bill as the client has read it. */
  read: BillPaymentDetails;
}

/**
 * Reports that the client has sent the money. If the bill asks for another amount by now, nothing is sent and the
 * latest bill is returned.
 */
export const useReportBillPaid = (options?: WriteOptions<PaidBill, BillPaymentDetails | null>) =>
  useWrite(
    {
      write: async ({ id, read }, client) => {
        const reply = await billing.billPaymentDetails(id).catch((error) => {
          client.setQueryData(queryKeys.billPaymentDetails(id), voidCopy(client, id, error));
          throw error;
        });
        const bill = statsPayload(reply);
        // Shows the latest bill, which may not ask for money any more.
        client.setQueryData(queryKeys.billPaymentDetails(id), reply);
        if (hasSameAmount(bill, read)) {
          await billing.reportBillPaid(id);
          return null;
        }
        void client.invalidateQueries({ queryKey: queryKeys.myBills });
        return bill;
      },
      refresh: ({ id }, changed) => (changed ? [] : [queryKeys.myBills, queryKeys.billPaymentDetails(id)]),
      awaitsRefetch: true,
    },
    options,
  );

export const useSaveCoachBankDetails = (options?: WriteOptions<BankDetails>) =>
  useStaffWrite(
    {
      write: (details: BankDetails) => billing.saveBankDetails(details),
      // Clients pay to the stored account, even if the response got lost.
      settled: [queryKeys.coachBankDetails],
    },
    options,
  );

type ConnectStep = Parameters<typeof billing.connectAction>[0];

/** Some steps continue at the URL in the response. */
export const usePaymentsConnectAction = (options?: WriteOptions<ConnectStep>) =>
  useOptimisticWrite(
    {
      // The server determines the currency, so only the country is updated optimistically.
      patch: (cache, step) => {
        if (step.action !== "set_country") return;
        const { countryCode } = step;
        const moved = (status: PaymentsConnectStatus) => ({ ...status, countryCode });
        cache.update(queryKeys.paymentsConnect, inRecord(moved));
      },
      write: (step) => billing.connectAction(step),
      refresh: [queryKeys.paymentsConnect, queryKeys.companyBilling, ...BILLS],
    },
    options,
  );

// Ready for use: no screen needs it yet.
export const usePackageCheckout = (options?: WriteOptions<WithId>) =>
  useWrite({ write: byId(coach.packageCheckout), refresh: BILLS_AND_REVENUE }, options);
