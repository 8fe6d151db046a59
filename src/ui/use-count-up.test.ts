import { act, renderHook } from "@testing-library/react-native";
import { useReducedMotion } from "@/platform/accessibility/reduced-motion";
import { type CountUpOptions, useCountUp, useCountUpProgress } from "./use-count-up";

jest.mock("@/platform/accessibility/reduced-motion", () => ({ useReducedMotion: jest.fn(() => false) }));

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());
const pass = (time: number) => act(() => jest.advanceTimersByTime(time));

const counting = (value: number | string, options?: number | CountUpOptions) =>
  renderHook<number, { target: number | string }>(({ target }) => useCountUp(target, options), {
    initialProps: { target: value },
  });

test("counts from 0, and from the figure on screen when the target changes on the way", () => {
  const { result, rerender, unmount } = counting(1234);
  expect(result.current).toBe(0);
  pass(550);
  const halfway = result.current;
  expect(halfway).toBeGreaterThan(1000);
  expect(halfway).toBeLessThan(1234);
  expect(halfway).toBe(Math.round(halfway));

  rerender({ target: 1000 });
  expect(result.current).toBe(halfway);
  pass(50);
  expect(result.current).toBeLessThan(halfway);
  expect(result.current).toBeGreaterThan(1000);
  pass(1100);
  expect(result.current).toBe(1000);
  expect(jest.getTimerCount()).toBe(0);

  rerender({ target: 5 });
  unmount();
  expect(jest.getTimerCount()).toBe(0);
});

test.each([
  ["71.25", { round: false, decimals: 1 }, 1100, 71.3],
  [80, 700, 700, 80],
  ["no number", undefined, 1100, 0],
])("%j with %j is after %i ms at %d", (value, options, time, figure) => {
  const { result } = counting(value, options);
  pass(time + 20);
  expect(result.current).toBeCloseTo(figure, 5);
});

test("a gauge fills up once; with less motion everything is there at once", () => {
  const { result } = renderHook(() => useCountUpProgress(500));
  expect(result.current).toBe(0);
  pass(520);
  expect(result.current).toBe(1);

  jest.mocked(useReducedMotion).mockReturnValue(true);
  expect(counting(1234).result.current).toBe(1234);
  expect(renderHook(() => useCountUpProgress()).result.current).toBe(1);
});
