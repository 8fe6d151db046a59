import { addresseeOf, type Bill, type BillBody, billDay } from "@/domain/staff/issued-bills";

/** A bill as its form holds it: all texts. */
export interface BillDraft {
  title: string;
  description: string;
  amount: string;
  /** YYYY-MM-DD, or empty. */
  dueDate: string;
  clientEmail: string;
}

export const EMPTY_BILL: BillDraft = {
  title: "",
  description: "",
  amount: "",
  dueDate: "",
  clientEmail: "",
};

export const draftOf = (bill: Bill): BillDraft => ({
  title: bill.title ?? "",
  description: bill.description ?? "",
  amount: String(bill.amount ?? ""),
  dueDate: billDay(bill.dueDate) ?? "",
  clientEmail: addresseeOf(bill),
});

const WRITTEN: { [Field in keyof BillDraft]: (text: string) => BillBody[Field] } = {
  title: (text) => text.trim(),
  description: (text) => text.trim(),
  amount: Number,
  dueDate: (day) => day || null,
  clientEmail: (address) => address.trim() || null,
};

/** The fields that were typed, as they are sent. */
export const writtenFields = (typed: Partial<BillDraft>): Partial<BillBody> =>
  Object.fromEntries(
    Object.entries(typed).map(([field, text]) => [field, WRITTEN[field as keyof BillDraft](text)]),
  );
