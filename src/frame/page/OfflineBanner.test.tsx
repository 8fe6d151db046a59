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

test("says what waits, and sending beats everything else", () => {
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

test("what stays on this phone is not said to be sent later", () => {
  mockOnline = false;
  rememberStorageMode("local");
  render(<OfflineBanner />, { wrapper: I18nProvider });
  screen.getByText("Offline");
  rememberStorageMode("server");
});

test("an answer that was overtaken by news doesn't count", async () => {
  mockOnline = true;
  render(<OfflineBanner />, { wrapper: I18nProvider });
  tell("count", { count: 0 });
  await act(async () => mockAnswer(5));
  expect(screen.toJSON()).toBeNull();
});
