import { act, renderHook } from "@testing-library/react-native";
import { emitAppEvent } from "@/platform/events";
import { useHasFailedOnline } from "./online-status";

let mockOnline = true;
jest.mock("@/platform/lifecycle/device-signals", () => ({ isDeviceOnline: () => mockOnline }));

function goOnline(online: boolean) {
  mockOnline = online;
  act(() => emitAppEvent(online ? "online" : "offline"));
}

test("a query's error from offline doesn't count, nor after a reconnect until the refetch has failed, too", () => {
  const { result, rerender } = renderHook(useHasFailedOnline, { initialProps: null as Error | null });
  expect(result.current).toBe(false);
  rerender(new Error("refused"));
  expect(result.current).toBe(true);
  goOnline(false);
  expect(result.current).toBe(false);
  const unreachable = new Error("unreachable");
  rerender(unreachable);
  goOnline(true);
  rerender(unreachable);
  expect(result.current).toBe(false);
  rerender(new Error("refused again"));
  expect(result.current).toBe(true);
});
