import type { BillPaymentDetails, ClientBill } from "@/domain/bills";
import type { BankDetails, PaymentsConnectStatus } from "@/domain/records";
import type { Reply } from "@/domain/replies";
import type { BillsReply } from "@/domain/staff/issued-bills";
import { body, del, fields, get, patch, post, put, query } from "./row";

type ConnectStep =
  { action: "set_country"; countryCode: string } | { action: "express_login" | "onboard" | "sync" };

/** Bills between coaches or companies and their clients, bank details and the payout account. */
export const billing = {
  listBills: get("/bills", query).answers<BillsReply>(),
  exportBillsCsv: get("/bills?format=csv"),
  createBill: post("/bills", body),
  importBills: post("/bills", (bills: object) => ({ ...bills, action: "import" })),
  getBill: get("/bills/:billId"),
  updateBill: patch("/bills/:billId", body),
  deleteBill: del("/bills/:billId"),
  payBill: post("/bills/:billId", fields<{ mode: "checkout" | "refund" | "mark_paid" | "remind" }>()).answers<
    Reply<{ url?: string }>
  >(),
  connectStatus: get("/payments/connect").answers<Reply<PaymentsConnectStatus>>(),
  bankDetails: get("/coach/bank-details").answers<Reply<BankDetails>>(),
  saveBankDetails: put("/coach/bank-details", body),
  billPaymentDetails: get("/bills/:billId/payment-details").answers<Reply<BillPaymentDetails>>(),
  myBills: get("/bills/mine").answers<Reply<ClientBill[]>>(),
  reportBillPaid: post("/bills/:billId/report-paid", () => ({})),
  connectAction: post("/payments/connect", fields<ConnectStep>()).answers<Reply<{ url?: string }>>(),
};
