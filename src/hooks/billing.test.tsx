import { act, renderHook, waitFor } from "@testing-library/react-native";
import { authClient } from "@/data/server/auth-client";
import { billing } from "@/data/server/endpoints/billing";
import { billBody, readBillList } from "@/domain/staff/issued-bills";
import { DEMO_PASSWORD as password } from "../../dev-platform/demo/accounts";
import type { Row } from "../../dev-platform/store";
import { runningPlatform } from "../../test/running-platform";
import { withCache } from "../../test/with-cache";
import {
  useBills,
  useCreateBill,
  useImportBills,
  usePayBill,
  useReportBillPaid,
  useUpdateBill,
} from "./billing";

const platform = runningPlatform();

beforeEach(async () => {
  await platform.control.reset();
  await authClient.signIn.username({ username: "sara", password });
});

const loseResponse = (path: string) =>
  platform.control.fault({ method: "POST", path, drop: "response", times: 1 });
const billsNamed = async (title: string) =>
  readBillList(await billing.listBills()).bills.filter((bill) => bill.title === title);

const useMoney = () => ({
  create: useCreateBill(),
  update: useUpdateBill(),
  pay: usePayBill(),
  take: useImportBills(),
  report: useReportBillPaid(),
});

/** Calls the hooks on a newly opened page each time. */
function money() {
  const { wrapper } = withCache();
  return async (job: (hooks: ReturnType<typeof useMoney>) => Promise<unknown>) => {
    const { result, unmount } = renderHook(useMoney, { wrapper });
    let outcome = "";
    await act(async () => {
      outcome = await job(result.current).then(
        () => "done",
        () => "failed",
      );
    });
    unmount();
    return outcome;
  };
}

test("a bill is refunded only once, despite lost responses, retries and double taps", async () => {
  const run = money();
  const refund = () => run(({ pay }) => pay.mutateAsync({ id: "bill-paid", mode: "refund" }));
  await loseResponse("/bills/bill-paid");
  expect([await refund(), await refund()]).toEqual(["done", "done"]);
  await run(({ pay }) =>
    Promise.all(["1", "2"].map(() => pay.mutateAsync({ id: "bill-paid", mode: "refund" }))),
  );
  expect(await platform.control.requests({ method: "POST", path: "/bills/bill-paid" })).toHaveLength(1);
});

test("no payment is sent while bills can't be fetched", async () => {
  const run = money();
  await platform.control.fault({ method: "GET", path: "/bills", status: 500 });
  expect(await run(({ pay }) => pay.mutateAsync({ id: "bill-open", mode: "mark_paid" }))).toBe("failed");
  expect(await platform.control.requests({ method: "POST", path: "/bills/bill-open" })).toEqual([]);
});

test("an edit doesn't undo a payment made meanwhile", async () => {
  const run = money();
  await billing.payBill("bill-open", { mode: "mark_paid" });
  await run(({ update }) => update.mutateAsync({ id: "bill-open", changes: { title: "May" } }));
  expect(await billsNamed("May")).toMatchObject([
    { id: "bill-open", status: "paid", amount: 120, client: { id: "user-jonas" } },
  ]);
});

test("a client can only report the payment of the amount that they have seen", async () => {
  const run = money();
  const [bill] = (await platform.control.records("bills")).filter(({ id }) => id === "bill-open");
  await authClient.signIn.username({ username: "jonas", password });
  const reports = () => platform.control.requests({ method: "POST", path: "/bills/bill-open/report-paid" });
  const report = async (amount: number, currency = "eur") => {
    let changed: unknown;
    const outcome = await run(async ({ report: { mutateAsync } }) => {
      changed = await mutateAsync({ id: "bill-open", read: { amount, currency } });
    });
    return [outcome, changed, (await reports()).length];
  };
  await platform.control.putRecord({
    table: "bills",
    row: { ...bill, id: "bill-open", amount: 90 } as Row,
  });
  expect(await report(120)).toEqual(["done", expect.objectContaining({ amount: 90 }), 0]);
  expect(await report(90, "gbp")).toEqual(["done", expect.objectContaining({ currency: "eur" }), 0]);
  await platform.control.fault({ method: "GET", path: "/bills/:id/payment-details", status: 500, times: 1 });
  expect(await report(90)).toEqual(["failed", undefined, 0]);
  expect(await report(90)).toEqual(["done", null, 1]);
});

test("a bill or an import whose response gets lost isn't duplicated", async () => {
  const run = money();
  const may = { ...billBody({ title: "May", amount: 5 }, {}), clientEmail: "jonas@example.com" };
  await loseResponse("/bills");
  expect(await run(({ create }) => create.mutateAsync(may))).toBe("done");
  expect(await billsNamed("May")).toHaveLength(1);

  const csv = "title,amount\nJune,5\nJune,5\nMay,5";
  await loseResponse("/bills");
  expect(await run(({ take }) => take.mutateAsync({ csv }))).toBe("done");
  expect([await billsNamed("June"), await billsNamed("May")].map(({ length }) => length)).toEqual([2, 2]);
  expect(await run(({ take }) => take.mutateAsync({ csv }))).toBe("done");
  expect(await billsNamed("June")).toHaveLength(4);

  await loseResponse("/bills");
  expect(await run(({ take }) => take.mutateAsync({ csv: "title,amount\nJuly,5" }))).toBe("done");
});

test("retries, corrections and other forms after a lost response create exactly the intended bills", async () => {
  const { wrapper } = withCache();
  const rent = billBody({ title: "Rent", amount: 60, dueDate: "2027-05-01" }, { clientId: "user-jonas" });
  /** A form that stays mounted until its bill is saved. */
  const form = () => {
    const { result, unmount } = renderHook(() => useCreateBill(), { wrapper });
    return async (changes: Partial<typeof rent>, ...lost: string[]) => {
      for (const method of lost) await platform.control.fault({ method, path: "/*", drop: "response" });
      const saving = () => result.current.mutateAsync({ ...rent, ...changes });
      await (lost.length > 0 ? act(() => expect(saving()).rejects.toThrow()) : act(saving));
      await platform.control.clearFaults();
      if (lost.length === 0) unmount();
    };
  };
  const asked = async () =>
    (await billsNamed("Rent")).map(({ amount, dueDate }) => `${amount} by ${dueDate}`).reverse();

  const may = form();
  await may({}, "POST", "GET");
  await may({ amount: 65, dueDate: "2027-05-03" }, "PATCH");
  // The amount is corrected back to 60.
  await may({ dueDate: "2027-05-03" });
  expect(await asked()).toEqual(["60 by 2027-05-03"]);

  await form()({ dueDate: "2027-06-01" }, "POST", "GET");
  const july = form();
  await july({ dueDate: "2027-07-01" }, "POST", "GET");
  await july({ dueDate: "2027-07-02" });
  expect(await asked()).toEqual(["60 by 2027-05-03", "60 by 2027-06-01", "60 by 2027-07-02"]);
});

test("after a lost response the bill shows in the list, even without a retry", async () => {
  const { result } = renderHook(() => ({ create: useCreateBill(), list: useBills() }), withCache());
  const titles = () => readBillList(result.current.list.data ?? []).bills.map(({ title }) => title);
  await waitFor(() => expect(titles()).not.toEqual([]));
  await loseResponse("/bills");
  jest.spyOn(billing, "listBills").mockRejectedValueOnce(new TypeError("Network request failed"));
  const rent = billBody({ title: "Rent", amount: 60 }, {});
  await act(() => expect(result.current.create.mutateAsync(rent)).rejects.toThrow());
  await waitFor(() => expect(titles()).toContain("Rent"));
});
