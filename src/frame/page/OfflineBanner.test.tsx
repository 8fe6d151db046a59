import { act, render, screen } from "@testing-library/react-native";
import { rememberStorageMode } from "@/data/device/storage-mode";
import { I18nProvider } from "@/i18n/provider";
import { emitAppEvent } from "@/platform/events";
import { OfflineBanner } from "./OfflineBanner";

let mockOnline = true;
let mockAnswer: (count: number) => void = () => undefined;
jest.mock("@/hooks/online-status", () => ({ useOnlineStatus: () => mockOnline }));
jest.mock("@/data/device/outbox", () => ({
  outboxCount: () =>
    new Promise((resolve) => {
      mockAnswer = resolve;
    }),
}));

const tell = (name: string, detail: unknown) => act(() => emitAppEvent(`korvane:outbox-${name}`, detail));

test("shows the number of queued changes, and while they are being sent only that", () => {
  mockOnline = true;
  render(<OfflineBanner />, { wrapper: I18nProvider });
  expect(screen.toJSON()).toBeNull();
  tell("count", { count: 3 });
  screen.getByText("3 pending sync");

  mockOnline = false;
  tell("count", { count: 4 });
  screen.getByText("Offline — 4 change(s) waiting to sync");
  tell("flushing", { flushing: true });
  screen.getByText("Syncing…");
  tell("flushing", { flushing: false });
  tell("count", { count: "none" });
  screen.getByText("Offline — changes will sync when you reconnect");
});

test("in device-only mode it doesn't promise to send anything", () => {
  mockOnline = false;
  rememberStorageMode("local");
  render(<OfflineBanner />, { wrapper: I18nProvider });
  screen.getByText("Offline");
  rememberStorageMode("server");
});

test("a count that was read before an event doesn't replace the newer one", async () => {
  mockOnline = true;
  render(<OfflineBanner />, { wrapper: I18nProvider });
  tell("count", { count: 0 });
  await act(async () => mockAnswer(5));
  expect(screen.toJSON()).toBeNull();
});
