import { QueryClientProvider } from "@tanstack/react-query";
import { fireEvent, render, screen, waitFor } from "@testing-library/react-native";
import { Linking } from "react-native";
import { setLocalDataOwner } from "@/data/device/records";
import { integrations } from "@/data/server/endpoints/integrations";
import { toIsoDate } from "@/domain/dates";
import { I18nProvider } from "@/i18n/provider";
import { type NoticeOptions, setNoticePresenter } from "@/platform/notice";
import { createAppQueryClient } from "@/shell/AppQueryProvider";
import { ThemeProvider } from "@/ui/theme/ThemeProvider";
import { forgetHealthStore, healthStore } from "../../test/fake-health-connect";
import { forgetDatabases } from "../../test/fake-sqlite";
import { withCache } from "../../test/with-cache";
import { syncHealthInBackground } from "./auto-sync";
import { ConnectedAppsSection } from "./ConnectedAppsSection";

const status = jest.spyOn(integrations, "appleHealthStatus");
const openURL = jest.spyOn(Linking, "openURL");
const told = jest.fn<string, [string, NoticeOptions?]>(() => "");

beforeEach(async () => {
  forgetDatabases();
  forgetHealthStore();
  healthStore.installed = true;
  await setLocalDataOwner("mia");
  status.mockReset().mockResolvedValue({ data: { connected: false } });
  jest.spyOn(integrations, "appleHealthSync").mockResolvedValue({});
  jest.spyOn(console, "error").mockImplementation(() => undefined);
  openURL.mockReset().mockResolvedValue(true);
  told.mockClear();
  setNoticePresenter({ success: told, error: told });
});

function show({ client, wrapper: Cache } = withCache()) {
  render(
    <Cache>
      <I18nProvider>
        <ThemeProvider>
          <ConnectedAppsSection />
        </ThemeProvider>
      </I18nProvider>
    </Cache>,
  );
  return client;
}
const press = async (label: string) => fireEvent.press(await screen.findByText(label));

test("connecting invalidates all queries, even if the health store has no data yet", async () => {
  healthStore.answer = ["Steps"];
  const client = show();
  client.setQueryData(["daily-logs"], []);
  expect(screen.getByText("Checking…")).toBeTruthy();
  await screen.findByText("Not connected");
  status.mockResolvedValue({ connected: true, lastSyncAt: new Date(2026, 4, 4, 9, 5).toISOString() });
  await press("Connect");
  await screen.findByText(/^Synced May 4, 09:05/);
  expect(told.mock.calls[0]?.[0]).toBe("Health Connect synced");
  await waitFor(() => expect(client.getQueryState(["daily-logs"])?.isInvalidated).toBe(true));
  expect(screen.queryByText("Connect")).toBeNull();
});

test.each([
  ["a refusal leads to the store's settings", [], /^Access denied/, "Open Health Connect"],
  ["a failure says so", new Error("Busy"), /^Could not sync/, undefined],
])("%s", async (_name, answer, text, action) => {
  healthStore.answer = answer;
  show();
  await press("Connect");
  await waitFor(() => expect(told).toHaveBeenCalledTimes(1));
  const [message, options] = told.mock.calls[0] ?? [];
  expect(message).toMatch(text);
  expect(options?.action?.label).toBe(action);
  options?.action?.onClick();
  await waitFor(() => expect(healthStore.settingsOpened).toBe(action ? 1 : 0));
  expect(await screen.findByText("Connect")).toBeTruthy();
});

test("after a press on “Connect” the app doesn't ask by itself as well", async () => {
  await setLocalDataOwner("noah");
  const question = jest.fn(async () => null);
  const comeBack = () => syncHealthInBackground({ userId: "noah", confirmFirstRequest: question });
  let answer = (_types: string[]) => {};
  healthStore.answer = new Promise((resolve) => (answer = resolve));
  show();
  await press("Connect");
  await waitFor(() => expect(healthStore.timesAsked).toBe(1));
  expect(await comeBack()).toBe(false);
  answer([]);
  await waitFor(() => expect(told).toHaveBeenCalledTimes(1));

  // They may still allow it in the store's settings.
  healthStore.granted = ["Steps"];
  healthStore.totals = { Steps: { [toIsoDate(new Date())]: { COUNT_TOTAL: 5 } } };
  expect(await comeBack()).toBe(true);
  expect([question.mock.calls.length, healthStore.timesAsked]).toEqual([0, 1]);
});

test("without a health store the row opens its install page, whatever the server says", async () => {
  healthStore.installed = false;
  status.mockResolvedValue({ connected: true });
  openURL.mockRejectedValueOnce(new Error("No store app"));
  show();
  await press("Open Google Play");
  await waitFor(() => expect(openURL).toHaveBeenCalledTimes(2));
  expect(openURL.mock.calls.map(([address]) => address.split(":")[0])).toEqual(["market", "https"]);
  expect(healthStore.timesAsked).toBe(0);
});

test("if the status can't be loaded, “Connect” isn't offered, and a known status stays", async () => {
  status.mockRejectedValueOnce(new Error("Offline"));
  const client = show();
  await screen.findByText("Couldn't check the connection");
  expect(screen.queryByText("Connect")).toBeNull();
  status.mockResolvedValueOnce({ connected: true });
  await press("Try again");
  await screen.findByText("Connected");
  status.mockRejectedValueOnce(new Error("Offline"));
  await client.refetchQueries();
  expect(screen.getByText("Connected")).toBeTruthy();
});

test("a refused request for the status isn't retried", async () => {
  status.mockRejectedValue(Object.assign(new Error("Not allowed"), { status: 403 }));
  const client = createAppQueryClient();
  show({
    client,
    wrapper: ({ children }) => <QueryClientProvider client={client}>{children}</QueryClientProvider>,
  });
  await screen.findByText("Couldn't check the connection");
  expect(status).toHaveBeenCalledTimes(1);
  screen.unmount();
  client.clear();
});
