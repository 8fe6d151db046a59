import {
  allowsPaymentMode,
  billBody,
  canBeAddress,
  generateBillNumber,
  isReportedPaid,
  isSameBill,
  normalizeBillStatus,
  readBillList,
  totalsInOtherCurrencies,
} from "./issued-bills";

test("a reply is a list of bills, or holds it with its sums", () => {
  const bills = [{ id: "1" }];
  expect(readBillList({ data: bills })).toEqual({ bills, summary: {}, clientBillsPlacement: null });
  expect(readBillList({ data: { bills, summary: { total: 1 }, clientBillsPlacement: "coach" } })).toEqual({
    bills,
    summary: { total: 1 },
    clientBillsPlacement: "coach",
  });
  expect(readBillList(undefined).bills).toEqual([]);
});

test.each([
  ["PAID", "paid"],
  ["paid ", "draft"],
  ["settled", "draft"],
  [null, "draft"],
])("the status %s means %s", (text, status) => expect(normalizeBillStatus(text)).toBe(status));

test("a number holds the time and four characters of chance", () => {
  jest.useFakeTimers({ now: Date.UTC(2026, 4, 1) });
  const time = Date.UTC(2026, 4, 1).toString(36).toUpperCase();
  expect(generateBillNumber(undefined, () => 0)).toBe(`BILL-${time}-0000`);
  expect(generateBillNumber("X", () => 0.9999999)).toBe(`X-${time}-LFLR`);
  jest.useRealTimers();
});

test("money moves only where the bill allows it", () => {
  const statuses = ["draft", "open", "paid", "overdue", "void", "uncollectible", "refunded"];
  expect(statuses.filter((status) => !allowsPaymentMode(status, "mark_paid"))).toEqual(["paid", "refunded"]);
  expect(statuses.filter((status) => allowsPaymentMode(status, "refund"))).toEqual(["paid"]);
  const metadata = { clientReportedPaidAt: "2026-05-01" };
  expect([
    isReportedPaid({ id: "1", status: "overdue", metadata }),
    isReportedPaid({ id: "1", status: "paid", metadata }),
  ]).toEqual([true, false]);
});

test("bills in other currencies are summed beside the server's figure, by currency", () => {
  const bills = [
    { id: "1", amount: "60", currency: "eur", status: "open" },
    { id: "2", amount: 150, currency: "EUR", status: "overdue" },
    { id: "3", amount: 20, currency: "eur", status: "paid" },
    { id: "4", amount: 7, currency: "chf", status: "open" },
    { id: "5", amount: 9, currency: "gbp", status: "open" },
    { id: "6", amount: 9, currency: null, status: "open" },
    { id: "7", amount: 9, currency: "eur", status: "draft" },
  ] as const;
  expect(totalsInOtherCurrencies("GBP", bills, "open", "overdue")).toEqual([
    ["EUR", 210],
    ["CHF", 7],
  ]);
  expect(totalsInOtherCurrencies("GBP", bills, "paid")).toEqual([["EUR", 20]]);
});

test("a bill is sent with all that it has, to its client or to the address", () => {
  const bill = {
    title: " May ",
    amount: "12.5",
    dueDate: "2026-08-01T00:00:00+02:00",
    clientEmail: "jonas@example.com",
    externalRef: " ",
  };
  const common = {
    title: "May",
    description: "",
    amount: 12.5,
    status: "open",
    dueDate: "2026-07-31",
    externalRef: null,
  };
  expect(billBody(bill, { currency: "usd" })).toEqual({
    ...common,
    currency: "usd",
    clientEmail: "jonas@example.com",
  });
  expect(billBody({ ...bill, currency: "chf" }, { clientId: "jonas" })).toEqual({
    ...common,
    currency: "chf",
    clientId: "jonas",
  });
  expect(billBody({}, {})).toMatchObject({ amount: 0, currency: "eur", dueDate: null, clientEmail: null });
});

test("a bill is the one that was sent if what for, how much and for whom agree", () => {
  const bill = { id: "1", title: "May", amount: "5", client: { id: "jonas", email: "Jonas@example.com" } };
  const sent = { title: "May", amount: 5 };
  expect(isSameBill(bill, { ...sent, clientId: "jonas" })).toBe(true);
  expect(isSameBill(bill, { ...sent, clientEmail: "jonas@example.com" })).toBe(true);
  expect(isSameBill(bill, { ...sent, clientEmail: null })).toBe(false);
  expect(isSameBill(bill, { ...sent, amount: 6, clientId: "jonas" })).toBe(false);
});

test.each([
  ["jonas@example.com", true],
  [" jonas.keller+gym@mail.example.at ", true],
  ["jonas@", false],
  ["jonas.keller@", false],
  ["jonas@example", false],
  ["jonas@example.", false],
  ["jonas keller@example.com", false],
  ["example.com", false],
])("whether a bill can go to %p", (typed, isPossible) => {
  expect(canBeAddress(typed)).toBe(isPossible);
});
