import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { api } from "@/data/server/api";
import { InApp } from "../../../test/InApp";
import { withCache } from "../../../test/with-cache";
import { BillPaymentSheet } from "./BillPaymentSheet";

jest.unmock("@/ui/use-touches-once-seen");
jest.mock("@/data/server/auth-client", () => ({ isNobodySignedIn: async () => false }));
beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.restoreAllMocks());

test("an impatient second tap reports no amount that the first has brought", async () => {
  let amount = 6;
  jest
    .spyOn(api, "get")
    .mockImplementation(
      async () => ({ data: { id: "bill", status: "open", currency: "eur", amount } }) as never,
    );
  const report = jest.spyOn(api, "post").mockResolvedValue({} as never);
  const { wrapper: Cache } = withCache();
  render(
    <Cache>
      <InApp>
        <BillPaymentSheet billId="bill" open onClose={() => undefined} />
      </InApp>
    </Cache>,
  );
  const pass = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));
  await pass(1500);
  const tap = async () => {
    fireEvent.press(screen.getByRole("button", { name: "I've paid" }));
    await pass(400);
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
