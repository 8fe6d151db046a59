import { numberOrZero } from "../numbers";
import { addresseeOf, type Bill, type BillStatus, isSameBill, normalizeBillStatus } from "./issued-bills";

const COLUMNS = [
  "number",
  "title",
  "description",
  "amount",
  "currency",
  "status",
  "dueDate",
  "paidAt",
  "clientEmail",
  "externalRef",
] as const;

const csvEscape = (value: string | null | undefined): string => {
  const text = value ?? "";
  return /[",\n\r]/.test(text) ? `"${text.replaceAll('"', '""')}"` : text;
};

/** Throws for an invalid date: without it, the file would say that the bill has none. */
const utcDay = (date: string | null | undefined) => (date ? new Date(date).toISOString().slice(0, 10) : "");

/** The bills file, with a line for each bill. */
export function billsToCsv(bills: readonly Omit<Bill, "id">[]): string {
  const rows = bills.map((bill) => [
    csvEscape(bill.number),
    csvEscape(bill.title),
    csvEscape(bill.description),
    String(numberOrZero(bill.amount)),
    csvEscape(bill.currency || "usd"),
    csvEscape(bill.status),
    utcDay(bill.dueDate),
    utcDay(bill.paidAt),
    csvEscape(addresseeOf(bill)),
    csvEscape(bill.externalRef),
  ]);
  return [COLUMNS, ...rows].map((cells) => `${cells.join(",")}\n`).join("");
}

export interface ImportedBill {
  number: string | null;
  title: string;
  description: string;
  amount: number;
  currency: string;
  status: BillStatus;
  dueDate: string | null;
  paidAt: string | null;
  clientEmail: string | null;
  externalRef: string | null;
}

/** The cells of every row. An unclosed quote runs to the end. */
function cellsOf(text: string): string[][] {
  const rows: string[][] = [];
  let row: string[] = [];
  let cell = "";
  let isQuoted = false;
  const endCell = () => {
    row.push(cell);
    cell = "";
  };
  for (let at = 0; at < text.length; at++) {
    const sign = text[at];
    if (sign === '"') {
      if (isQuoted && text[at + 1] === '"') {
        cell += sign;
        at++;
      } else isQuoted = !isQuoted;
    } else if (isQuoted) cell += sign;
    else if (sign === ",") endCell();
    else if (sign === "\n") {
      endCell();
      rows.push(row);
      row = [];
    } else if (sign !== "\r") cell += sign;
  }
  if (cell !== "" || row.length > 0) {
    endCell();
    rows.push(row);
  }
  return rows;
}

type Column = (typeof COLUMNS)[number];

interface FileRow {
  /** The row number as a spreadsheet shows it. */
  number: number;
  cell: (column: Column) => string;
  amount: number;
  /** The text of cells beyond the last column. */
  beyond: string;
}

/** The rows below the header that aren't blank. */
export function billRows(text: string | null | undefined): FileRow[] {
  const [header, ...rows] = cellsOf((text ?? "").replace(/^\uFEFF/, ""));
  if (!header) return [];
  const names = header.map((name) => name.trim().toLowerCase());
  const placeOf = Object.fromEntries(COLUMNS.map((column) => [column, names.indexOf(column.toLowerCase())]));
  if (placeOf.title === -1 || placeOf.amount === -1)
    throw new Error("CSV must include title and amount columns");

  return rows.flatMap((row, index) => {
    if (row.every((each) => each.trim() === "")) return [];
    const cell = (column: Column) => row[placeOf[column] ?? -1]?.trim() ?? "";
    const amount = row[placeOf.amount ?? -1] === undefined ? Number.NaN : Number(cell("amount"));
    return { number: index + 2, cell, amount, beyond: row.slice(header.length).join("").trim() };
  });
}

/** The bills of a file. Rows without a title or a readable amount are left out. */
export function parseBillsCsv(text: string | null | undefined, ownCurrency = "usd"): ImportedBill[] {
  return billRows(text).flatMap(({ cell, amount }) => {
    const title = cell("title");
    if (!title || !Number.isFinite(amount)) return [];
    return {
      number: cell("number") || null,
      title,
      description: cell("description"),
      amount,
      currency: (cell("currency") || ownCurrency).toLowerCase(),
      status: normalizeBillStatus(cell("status") || "open"),
      dueDate: cell("dueDate") || null,
      paidAt: cell("paidAt") || null,
      clientEmail: cell("clientEmail") || null,
      externalRef: cell("externalRef") || null,
    };
  });
}

/**
 * Counts how often all bills of a file are among these, as records: one more than before means that the file has been
 * imported since.
 */
export function findImports(bills: readonly Bill[], csv: string): { id: string }[] {
  const rows = readableRows(csv);
  const wanted = rows.map((row) => ({ id: "", ...row }));
  const times = rows.map((row) => {
    const timesIn = (list: readonly Bill[]) => list.filter((bill) => isSameBill(bill, row)).length;
    return Math.floor(timesIn(bills) / timesIn(wanted));
  });
  return Array.from({ length: rows.length > 0 ? Math.min(...times) : 0 }, (_, index) => ({
    // Tells apart the records of different files.
    id: `${index} ${csv}`,
  }));
}

function readableRows(csv: string): ImportedBill[] {
  try {
    return parseBillsCsv(csv);
  } catch {
    // The server reports what is wrong with it.
    return [];
  }
}
