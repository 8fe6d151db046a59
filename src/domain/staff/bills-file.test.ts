import { billsToCsv, findImports, parseBillsCsv } from "./bills-file";
import type { Bill } from "./issued-bills";

const HEADER = "number,title,description,amount,currency,status,dueDate,paidAt,clientEmail,externalRef\n";

const BILL: Omit<Bill, "id"> = {
  number: "2026-0048",
  title: "May, twice a week",
  description: 'Called "the long one"\nand two more lines,\r\nreally',
  amount: 99.5,
  currency: "eur",
  status: "paid",
  dueDate: "2026-08-01T00:00:00+02:00",
  paidAt: "2026-08-03",
  client: { email: "jonas@example.com" },
  clientEmail: "old@example.com",
  externalRef: "A/7",
};

test("what is written is read back whole, with days as they are in Greenwich", () => {
  expect(
    parseBillsCsv(billsToCsv([BILL, { title: "June", amount: "7.00", clientEmail: "new@example.com" }])),
  ).toEqual([
    {
      number: "2026-0048",
      title: "May, twice a week",
      description: BILL.description,
      amount: 99.5,
      currency: "eur",
      status: "paid",
      dueDate: "2026-07-31",
      paidAt: "2026-08-03",
      clientEmail: "jonas@example.com",
      externalRef: "A/7",
    },
    {
      number: null,
      title: "June",
      description: "",
      amount: 7,
      currency: "usd",
      status: "open",
      dueDate: null,
      paidAt: null,
      clientEmail: "new@example.com",
      externalRef: null,
    },
  ]);
  expect(billsToCsv([])).toBe(HEADER);
  expect(() => billsToCsv([{ ...BILL, dueDate: "soon" }])).toThrow();
});

test.each([
  ["columns in any order and case", "AMOUNT, Title \n5,May", [["May", 5]]],
  [
    "a byte-order mark, other line ends, blank lines, no last line end",
    "\uFEFFtitle,amount\r\nMay,5\r\n\r\n , \r\nJune,6",
    [
      ["May", 5],
      ["June", 6],
    ],
  ],
  ["an empty amount as 0, and no row without one", "title,amount\nMay, \nJune", [["May", 0]]],
  [
    "no decimal comma, sign or letter in an amount",
    'title,amount\nMay,"5,5"\nJune,€5\nJuly,5x\nAugust,5',
    [["August", 5]],
  ],
  ["no row without a title", "title,amount\n ,5", []],
  ["a quote in the middle of a cell", 'title,amount\na"b,c"d,5', [["ab,cd", 5]]],
  ["a quote that stays open", 'amount,title\n5,"May\n6,June', [["May\n6,June", 5]]],
  ["a header alone", HEADER, []],
  ["nothing", "", []],
])("reads %s", (_what, text, bills) => {
  expect(parseBillsCsv(text).map(({ title, amount }) => [title, amount])).toEqual(bills);
});

test("a file must say what a bill is for and how much it is", () => {
  expect(() => parseBillsCsv("title,price\nMay,5")).toThrow("CSV must include title and amount columns");
});

test("a file counts as imported once all its bills are listed once more", () => {
  const csv = "title,amount,clientEmail\nMay,5,Jonas@example.com\nMay,5,jonas@example.com\nJune,6,";
  const may = { id: "1", title: "May", amount: 5, client: { email: "jonas@example.com" } };
  const june = { id: "2", title: "June", amount: "6" };
  const times = (...bills: Bill[]) => findImports(bills, csv).length;
  expect([times(), times(may, june), times(may, may, june), times(may, may, may, may, june, june)]).toEqual([
    0, 0, 1, 2,
  ]);
  expect(findImports([may], "no file")).toEqual([]);
});
