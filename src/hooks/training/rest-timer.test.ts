import { act, renderHook } from "@testing-library/react-native";
import { readDeviceItem } from "@/platform/storage/device-storage";
import { restControls, useRestTimer } from "./rest-timer";

const KEY = "korvane.session.rest";
const pass = (seconds: number) => act(() => jest.advanceTimersByTime(seconds * 1000));

beforeEach(() => jest.useFakeTimers({ now: 1_800_000_000_000 }));
afterEach(() => jest.useRealTimers());

test("a rest continues when the session is reopened, ends, and can then be extended", () => {
  const first = renderHook(() => useRestTimer());
  act(() => first.result.current.start(60));
  first.unmount();
  pass(20);
  let draws = 0;
  const { result } = renderHook(() => {
    draws += 1;
    return useRestTimer();
  });
  expect(result.current).toMatchObject({ status: "running", remainingSeconds: 40, totalSeconds: 60 });
  for (let quarter = 0; quarter < 40; quarter++) pass(0.25);
  expect([result.current.remainingSeconds, draws]).toEqual([30, 11]);
  pass(35);
  expect(result.current).toMatchObject({ status: "finished", remainingSeconds: 0 });
  act(() => result.current.extend(15));
  expect(result.current).toMatchObject({ status: "running", remainingSeconds: 15, totalSeconds: 75 });
  act(() => result.current.skip());
  expect([result.current.status, readDeviceItem(KEY)]).toEqual(["idle", null]);
  act(() => result.current.extend(15));
  expect(result.current.status).toBe("idle");
});

test("`restore: false` ignores a stored rest", () => {
  const { result: other } = renderHook(() => useRestTimer());
  act(() => other.current.start(60));
  const { result } = renderHook(() => useRestTimer({ restore: false }));
  expect(result.current.status).toBe("idle");
  act(() => other.current.reset());
});

test("all components show a change of the rest, whichever has made it", () => {
  const [pill, other] = [renderHook(() => useRestTimer()), renderHook(() => useRestTimer())];
  act(() => restControls.start(30));
  act(() => other.result.current.extend(15));
  expect(pill.result.current).toMatchObject({ status: "running", remainingSeconds: 45, totalSeconds: 45 });
  act(() => restControls.end());
  expect([pill.result.current.status, other.result.current.status]).toEqual(["idle", "idle"]);
});
