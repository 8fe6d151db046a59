import { api } from "@/data/server/api";
import { billing } from "@/data/server/endpoints/billing";
import { coach } from "@/data/server/endpoints/coach";
import { queryKeys } from "@/data/server/query-keys";
import { readPaymentsLive } from "@/domain/payments-live";
import { useRead } from "./core/read";
import type { ReadOptions } from "./core/read-options";
import { byId, type WithId } from "./core/with-id";
import { useWrite, type WriteOptions } from "./core/write";

const BILLS = [queryKeys.billingBillsAll];
const BILLS_AND_REVENUE = [...BILLS, queryKeys.coachRevenueOverview];

/** The bills that a coach or a company has sent. */
export const useBills = (params?: object, options?: ReadOptions) =>
  useRead(queryKeys.bills(params), () => billing.listBills(params), options);

/** The bills addressed to the signed-in client. */
export const useMyBills = (options?: ReadOptions) =>
  useRead(queryKeys.myBills, () => billing.myBills(), options);

export const useBillPaymentDetails = <Answer = unknown>(
  billId?: string | null,
  options?: ReadOptions<Answer>,
) =>
  useRead<Answer>(queryKeys.billPaymentDetails(billId), () => billing.billPaymentDetails(billId ?? ""), {
    needs: [billId],
    ...options,
  });

export const useCoachBankDetails = (options?: ReadOptions) =>
  useRead(queryKeys.coachBankDetails, () => billing.bankDetails(), options);

export const usePaymentsConnect = (options?: ReadOptions) =>
  useRead(queryKeys.paymentsConnect, () => billing.connectStatus(), options);

/** What the platform has switched on for the signed-in user. */
export const usePlatformFlags = (options?: ReadOptions) =>
  useRead(["platform", "flags"], () => api.get("/platform/flags"), { staleTime: 30_000, ...options });

/** Whether money moves on this platform; until that is known it doesn't. */
export const usePaymentsLive = (options?: ReadOptions): boolean =>
  readPaymentsLive(usePlatformFlags(options).data);

export const useCreateBill = (options?: WriteOptions<object>) =>
  useWrite({ write: (bill: object) => billing.createBill(bill), refresh: BILLS_AND_REVENUE }, options);

export const useImportBills = (options?: WriteOptions<{ csv: string }>) =>
  useWrite({ write: (bills) => billing.importBills(bills), refresh: BILLS }, options);

export const useUpdateBill = (options?: WriteOptions<WithId>) =>
  useWrite({ write: byId(billing.updateBill), refresh: BILLS }, options);

export const useDeleteBill = (options?: WriteOptions<string>) =>
  useWrite({ write: (id: string) => billing.deleteBill(id), refresh: BILLS }, options);

export const usePayBill = (options?: WriteOptions<{ id: string; mode: "mark_paid" | "refund" }>) =>
  useWrite(
    { write: ({ id, ...fields }) => billing.payBill(id, fields), refresh: BILLS_AND_REVENUE },
    options,
  );

export const useRemindBill = (options?: WriteOptions<string>) =>
  useWrite({ write: (id: string) => billing.payBill(id, { mode: "remind" }) }, options);

/** The client says that the money is on its way. */
export const useReportBillPaid = (options?: WriteOptions<string>) =>
  useWrite(
    {
      write: (id: string) => billing.reportBillPaid(id),
      refresh: (id) => [queryKeys.myBills, queryKeys.billPaymentDetails(id)],
    },
    options,
  );

export const useSaveCoachBankDetails = (options?: WriteOptions<object>) =>
  useWrite(
    { write: (details: object) => billing.saveBankDetails(details), refresh: [queryKeys.coachBankDetails] },
    options,
  );

export const usePaymentsConnectAction = (
  options?: WriteOptions<Parameters<typeof billing.connectAction>[0]>,
) =>
  useWrite(
    {
      write: (step: Parameters<typeof billing.connectAction>[0]) => billing.connectAction(step),
      refresh: [queryKeys.paymentsConnect, queryKeys.companyBilling, ...BILLS],
    },
    options,
  );

export const usePackageCheckout = (options?: WriteOptions<WithId>) =>
  useWrite({ write: byId(coach.packageCheckout), refresh: BILLS_AND_REVENUE }, options);
