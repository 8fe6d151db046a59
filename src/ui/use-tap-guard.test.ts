import { act, renderHook } from "@testing-library/react-native";
import type { GestureResponderEvent } from "react-native";
import { type ControlProps, useTapGuard } from "./use-tap-guard";

jest.unmock("@/ui/use-tap-guard");
jest.mock("@/platform/touch/tap", () => jest.requireActual("@/platform/touch/tap.web"));
jest.useFakeTimers();

test("the second click of a slow double click counts on a new control, unless that is irreversible", async () => {
  const control = (props?: ControlProps) => renderHook(() => useTapGuard(props)).result.current;
  const [lead, next, approve] = [control(), control(), control({ isIrreversible: true })];
  const click = (detail: number) => {
    const nativeEvent = { type: "click", pointerType: "mouse", detail, timeStamp: performance.now() };
    return { nativeEvent } as unknown as GestureResponderEvent;
  };
  await act(() => jest.advanceTimersByTimeAsync(1000));
  expect(lead.acceptTap(click(1))).toBe(true);
  await act(() => jest.advanceTimersByTimeAsync(400));
  expect([approve, next].map(({ isIntended }) => isIntended(click(2)))).toEqual([false, true]);
  expect(approve.acceptTap(click(1))).toBe(true);
});
