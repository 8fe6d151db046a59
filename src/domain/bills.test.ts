import { clientBillStatusKey, formattedAmount, groupedIban, isBillOpen } from "./bills";

test.each([
  [120, "eur", "en", "€120"],
  ["49.5", "eur", "en", "€49.50"],
  [1200, null, "de", "€ 1.200"],
  [49.5, "usd", "ar", "49.50"],
  [12, "no money", "en", "12 NO MONEY"],
  ["soon", "eur", "en", ""],
])("%s %s reads in %s as %s", (amount, currency, language, shown) => {
  const text = formattedAmount(amount, currency, language).replace(/\u00a0/g, " ");
  if (language === "ar") expect(text).toContain(shown);
  else expect(text).toBe(shown);
});

test("an IBAN stands in groups of four, without a blank at its end", () => {
  expect(groupedIban("DE89370400440532013000")).toBe("DE89 3704 0044 0532 0130 00");
  expect(groupedIban("AT61 1904 3002 3457 3201")).toBe("AT61 1904 3002 3457 3201");
});

test.each<[string, string | null, string, boolean]>([
  ["paid", "2026-05-01", "mobile.billPayment.status.paid", false],
  ["refunded", null, "mobile.billPayment.status.refunded", false],
  ["void", "2026-05-01", "billing.bills.statusValue.void", false],
  ["uncollectible", null, "billing.bills.statusValue.uncollectible", false],
  ["overdue", "2026-05-01", "mobile.billPayment.status.reported", false],
  ["overdue", null, "mobile.billPayment.status.overdue", true],
  ["open", null, "mobile.billPayment.status.open", true],
  ["draft", null, "mobile.billPayment.status.open", false],
])("a bill that is %s, reported paid at %s, reads %s", (status, clientReportedPaidAt, key, isOpen) => {
  const bill = { id: "1", status, clientReportedPaidAt };
  expect([clientBillStatusKey(bill), isBillOpen(bill)]).toEqual([key, isOpen]);
});
