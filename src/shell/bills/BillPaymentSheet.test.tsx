import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { api } from "@/data/server/api";
import { requestOpenBill } from "@/frame/notifications/bill-requests";
import { InApp } from "../../../test/InApp";
import { withCache } from "../../../test/with-cache";
import { BillPaymentSheet } from "./BillPaymentSheet";
import { BillPaymentSheetHost } from "./BillPaymentSheetHost";

jest.unmock("@/ui/use-tap-guard");
jest.mock("@/data/server/auth-client", () => ({ isNobodySignedIn: async () => false }));
beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.restoreAllMocks());

const SHEET = (
  <InApp>
    <BillPaymentSheet billId="bill" open onClose={() => undefined} />
  </InApp>
);
const pass = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));

test("an impatient second tap reports no amount that the first has brought", async () => {
  let amount = 6;
  jest
    .spyOn(api, "get")
    .mockImplementation(
      async () => ({ data: { id: "bill", status: "open", currency: "eur", amount } }) as never,
    );
  const report = jest.spyOn(api, "post").mockResolvedValue({} as never);
  render(SHEET, withCache());
  await pass(1500);
  const tap = async () => {
    const nativeEvent = { timestamp: performance.now(), pageX: 200, pageY: 800 };
    fireEvent.press(screen.getByRole("button", { name: "I've paid" }), { nativeEvent });
    await pass(600);
  };
  expect(screen.getByText("€6")).toBeTruthy();
  amount = 60;
  await tap();
  expect(screen.getByText("€60")).toBeTruthy();
  await tap();
  expect(report).not.toHaveBeenCalled();
  await pass(1000);
  await tap();
  expect(report).toHaveBeenCalledTimes(1);
});

describe.each(["I've paid", "reading it again"])("a bill that was deleted, found by %s", (way) => {
  test.each([
    [403, false],
    [404, false],
    [500, true],
    [0, true],
  ])("an answer of %s leaves it asking for money: %s", async (status, asks) => {
    const bill = { status: "open", amount: 60, payee: { iban: "AT611904300234573201" } };
    const get = jest.spyOn(api, "get").mockResolvedValue({ data: bill } as never);
    const report = jest.spyOn(api, "post").mockResolvedValue({} as never);
    const { client, wrapper } = withCache();
    render(SHEET, { wrapper });
    await pass(1500);
    get.mockRejectedValue(Object.assign(new Error(status ? "No" : "Network request failed"), { status }));
    if (way === "I've paid") fireEvent.press(screen.getByRole("button", { name: way }));
    else void client.refetchQueries();
    await pass(1500);
    expect(screen.queryByText("Void") === null).toBe(asks);
    for (const wanted of [/AT61 1904 3002/, "I've paid"])
      expect(screen.queryAllByText(wanted)).toHaveLength(asks ? 1 : 0);
    expect(report).not.toHaveBeenCalled();
  });
});

test.each([
  [403, false],
  [404, false],
  [410, false],
  [500, true],
  [0, true],
])("a bill that nobody has read here before, answered by %s, may be tried again: %s", async (status, may) => {
  const failure = Object.assign(new Error(status ? "No" : "Network request failed"), { status });
  jest.spyOn(api, "get").mockRejectedValue(failure);
  render(SHEET, withCache());
  await pass(1500);
  for (const shown of [/^This bill could not be loaded/, "Try again"])
    expect(screen.queryAllByText(shown)).toHaveLength(may ? 1 : 0);
  expect(screen.queryAllByText("This bill no longer has to be paid.")).toHaveLength(may ? 0 : 1);
  expect(screen.getByRole("button", { name: "Done" })).toBeTruthy();
});

test("a second bill can be reported while the first one still is", async () => {
  const bill = { status: "open", amount: 60 };
  jest.spyOn(api, "get").mockResolvedValue({ data: bill } as never);
  const report = jest.spyOn(api, "post").mockReturnValue(new Promise(() => undefined));
  render(
    <InApp>
      <BillPaymentSheetHost />
    </InApp>,
    withCache(),
  );
  // The first one isn't reported again.
  for (const id of ["may", "june", "may"]) {
    act(() => requestOpenBill(id));
    await pass(1500);
    fireEvent.press(screen.getByRole("button", { name: "I've paid" }));
    await pass(600);
  }
  expect(report.mock.calls.map(([path]) => path)).toEqual([
    expect.stringContaining("may"),
    expect.stringContaining("june"),
  ]);
});
