import { body, del, fields, get, patch, post, put, query } from "./row";

type ConnectStep =
  { action: "set_country"; countryCode: string } | { action: "express_login" | "onboard" | "sync" };

/** Bills between coaches or companies and their clients, bank details and the payout account. */
export const billing = {
  listBills: get("/bills", query),
  exportBillsCsv: get("/bills?format=csv"),
  createBill: post("/bills", body),
  importBills: post("/bills", (bills: object) => ({ ...bills, action: "import" })),
  getBill: get("/bills/:billId"),
  updateBill: patch("/bills/:billId", body),
  deleteBill: del("/bills/:billId"),
  payBill: post("/bills/:billId", fields<{ mode: "checkout" | "refund" | "mark_paid" | "remind" }>()),
  connectStatus: get("/payments/connect"),
  bankDetails: get("/coach/bank-details"),
  saveBankDetails: put("/coach/bank-details", body),
  billPaymentDetails: get("/bills/:billId/payment-details"),
  myBills: get("/bills/mine"),
  reportBillPaid: post("/bills/:billId/report-paid", () => ({})),
  connectAction: post("/payments/connect", fields<ConnectStep>()),
};
