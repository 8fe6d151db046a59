import { readPaymentsLive, resolveVisibleScreen, withoutPaymentScreens } from "./payments-live";

const SCREENS = [{ id: "dashboard" }, { id: "payments" }, { id: "bills" }, { id: "settings" }];
const ids = (screens: readonly { id: string }[]) => screens.map(({ id }) => id);

test.each([
  [{ paymentsLive: true }, true],
  [{ data: { paymentsLive: true } }, true],
  [{ data: null, paymentsLive: true }, true],
  [{ paymentsLive: "true" }, false],
  [{ data: {} }, false],
  [undefined, false],
])("payments are on by %j: %s", (reply, isLive) => expect(readPaymentsLive(reply)).toBe(isLive));

test("while payments are off, a link to one of their screens opens the first of the others", () => {
  expect(withoutPaymentScreens(SCREENS, true)).toBe(SCREENS);
  const shown = withoutPaymentScreens(SCREENS, "true");
  expect(ids(shown)).toEqual(["dashboard", "settings"]);
  expect(resolveVisibleScreen(SCREENS, "bills")).toBe("bills");
  expect(resolveVisibleScreen(shown, "bills")).toBe("dashboard");
  expect(resolveVisibleScreen(shown)).toBe("dashboard");
});

test("a link to a screen of another workspace opens its counterpart here", () => {
  const screens = [{ id: "dashboard" }, { id: "clients", alsoFor: ["messages"] }];
  expect(resolveVisibleScreen(screens, "messages")).toBe("clients");
  expect(resolveVisibleScreen([...screens, { id: "messages" }], "messages")).toBe("messages");
  expect(resolveVisibleScreen(screens)).toBe("dashboard");
});
