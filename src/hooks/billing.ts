import { type QueryClient, useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import { failureStatus } from "@/data/device/failure-kinds";
import { billing } from "@/data/server/endpoints/billing";
import { coach } from "@/data/server/endpoints/coach";
import { platform } from "@/data/server/endpoints/platform";
import { queryKeys } from "@/data/server/query-keys";
import { asksTheSame, type BillPaymentDetails } from "@/domain/bills";
import { readPaymentsLive } from "@/domain/payments-live";
import type { BankDetails, PaymentsConnectStatus } from "@/domain/records";
import { type Reply, statsPayload, unwrap } from "@/domain/replies";
import { importsAmong } from "@/domain/staff/bills-file";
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
import { serially } from "@/platform/serially";
import { inRecord } from "./core/in-reply";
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
 * A bill that was deleted, or is somebody else's by now, with what is known of it here: it wants no money. Any other
 * failure is thrown.
 */
function voidCopy(client: QueryClient, id: string, error: unknown): BillPaymentDetails {
  if (![403, 404, 410].includes(failureStatus(error))) throw error;
  const kept = unwrap(client.getQueryData<Reply<BillPaymentDetails>>(queryKeys.billPaymentDetails(id)));
  // Nobody waits for the list.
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

/** How it stands with the company's payouts. They are set up in the browser, so each return to the app asks again. */
export const usePaymentsConnect = (options?: ReadOptions) =>
  useRead(queryKeys.paymentsConnect, () => billing.connectStatus(), {
    refetchOnWindowFocus: "always",
    ...options,
  });

/** What the platform has switched on for the signed-in user. */
export const usePlatformFlags = (options?: ReadOptions) =>
  useRead(["platform", "flags"], () => platform.flags(), { staleTime: 30_000, ...options });

/** Whether money moves on this platform; until that is known it doesn't. */
export const usePaymentsLive = (options?: ReadOptions): boolean =>
  readPaymentsLive(usePlatformFlags(options).data);

const scopeOf = ({ clientId }: { clientId?: string }) => (clientId ? { clientId } : undefined);

const billsIn = (reply: BillsReply): Bill[] => readBillList(reply).bills;

const listFor = (scope: { clientId: string } | undefined) => ({
  queryKey: queryKeys.bills(scope),
  read: () => billing.listBills(scope),
});

/** For one form: every month's bill may have the same title and amount. */
export function useCreateBill(options?: WriteOptions<BillBody>) {
  const [form] = useState(() => ({}));
  return useStaffWrite(
    {
      write: (bill: BillBody) => billing.createBill(bill),
      // The client would get a second bill.
      recognise: {
        list: (bill: BillBody) => ({ ...listFor(scopeOf(bill)), records: billsIn }),
        same: isSameBill,
        form,
        change: (id, changes, { clientId, currency }) => changeBill({ id, clientId, currency, changes }),
      },
      // Whoever gives up after a lost answer would write it anew, were it not in the list.
      settled: BILLS_AND_REVENUE,
    },
    options,
  );
}

export const useImportBills = (options?: WriteOptions<{ csv: string }>) =>
  useStaffWrite(
    {
      write: (bills: { csv: string }) => billing.importBills(bills),
      recognise: {
        list: ({ csv }: { csv: string }) => ({
          ...listFor(undefined),
          kind: "import",
          records: (reply: BillsReply) => importsAmong(billsIn(reply), csv),
        }),
        same: () => true,
      },
      // They may be there although the answer got lost.
      settled: BILLS,
    },
    options,
  );

/** Bills are read and changed one job at a time, since a payment changes what an edit sends back. */
const alone = <Answer>(id: string, job: () => Promise<Answer>) => serially(`bill ${id}`, job);

const readBill = async (id: string, scope?: { clientId: string }): Promise<Bill | undefined> =>
  billsIn(await billing.listBills(scope)).find((bill) => bill.id === id);

interface BillChange {
  id: string;
  /** Whose pages the bill is changed in. */
  clientId?: string;
  /** For a bill that has none. */
  currency?: string | null;
  changes: Partial<BillBody>;
}

/** Changes a bill. It goes as a whole, so all that nobody has touched is read just before: it may be paid by now. */
const changeBill = ({ id, changes, ...place }: BillChange) =>
  alone(id, async () => {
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

/** The bill, if it stands where this payment leads. */
async function billAfter({ id, mode }: Payment): Promise<Bill | null> {
  const bill = await readBill(id);
  return bill?.status === PAID_BY[mode] ? bill : null;
}

/**
 * Marks a bill as paid, or refunds it. Money must not go back twice, so the bill is read before, as an earlier try may
 * have done it, and after a failure, as whoever is told of one would pay by hand.
 */
export const usePayBill = (options?: WriteOptions<Payment>) =>
  useStaffWrite(
    {
      write: (payment: Payment) =>
        alone(payment.id, async () => {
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

/** Answers the address of the page on which a card pays the bill. */
export const useCheckoutBill = (options?: WriteOptions<string, string>) =>
  useWrite(
    {
      write: async (id: string) => {
        const reply = await billing.payBill(id, { mode: "checkout" });
        const { url } = statsPayload(reply);
        // The words for it are the screen's.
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
 * The client says that the money is on its way. The bill may ask for another amount by now: then nothing is sent, and the
 * answer is the bill as it stands.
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
        // It may want no money at all any more.
        client.setQueryData(queryKeys.billPaymentDetails(id), reply);
        if (asksTheSame(bill, read)) {
          await billing.reportBillPaid(id);
          return null;
        }
        // Nobody waits for the list.
        void client.invalidateQueries({ queryKey: queryKeys.myBills });
        return bill;
      },
      refresh: ({ id }, changed) => (changed ? [] : [queryKeys.myBills, queryKeys.billPaymentDetails(id)]),
      waits: true,
    },
    options,
  );

export const useSaveCoachBankDetails = (options?: WriteOptions<BankDetails>) =>
  useStaffWrite(
    {
      write: (details: BankDetails) => billing.saveBankDetails(details),
      // Clients pay to what is stored, whether or not the answer has come.
      settled: [queryKeys.coachBankDetails],
    },
    options,
  );

type ConnectStep = Parameters<typeof billing.connectAction>[0];

/** Some steps go on at the address that is in the answer. */
export const usePaymentsConnectAction = (options?: WriteOptions<ConnectStep>) =>
  useOptimisticWrite(
    {
      // The currency is the server's to say.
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

// Nothing uses this yet.
export const usePackageCheckout = (options?: WriteOptions<WithId>) =>
  useWrite({ write: byId(coach.packageCheckout), refresh: BILLS_AND_REVENUE }, options);
