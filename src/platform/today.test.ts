import { act, renderHook } from "@testing-library/react-native";
import { emitAppEvent } from "./events";
import { dayKeyOf, onNewDay, today, useToday } from "./today";

beforeEach(() => jest.useFakeTimers({ now: new Date(2026, 4, 1, 23, 59, 30) }));
afterEach(() => jest.useRealTimers());

test("the day changes at midnight, and on a return to the app after the phone has slept through it", () => {
  expect(today()).toBe("2026-05-01");
  const days: string[] = [];
  const stop = onNewDay(() => days.push(today()));
  jest.advanceTimersByTime(60_000);
  expect(days).toEqual(["2026-05-02"]);
  jest.setSystemTime(new Date(2026, 4, 4, 7));
  emitAppEvent("focus");
  expect(days).toEqual(["2026-05-02", "2026-05-04"]);
  stop();
  expect(jest.getTimerCount()).toBe(0);
});

test("the day changes at midnight even if the phone has slept in the evening, and follows a changed clock", () => {
  jest.setSystemTime(new Date(2026, 4, 1, 18));
  const stop = onNewDay(() => {});
  const day = renderHook(useToday).result;
  jest.setSystemTime(new Date(2026, 4, 1, 23, 55));
  emitAppEvent("focus");
  act(() => jest.advanceTimersByTime(6 * 60_000));
  expect(day.current).toBe("2026-05-02");
  jest.setSystemTime(new Date(2026, 4, 1, 12));
  act(() => jest.advanceTimersByTime(60_000));
  expect(day.current).toBe("2026-05-01");
  stop();
});

test("without listeners at midnight, the next screen shows the new day all the same", () => {
  expect(today()).toBe("2026-05-01");
  jest.setSystemTime(new Date(2026, 4, 2, 8));
  expect(renderHook(useToday).result.current).toBe("2026-05-02");
});

test("a day is a local one, not one in UTC", () => {
  expect(dayKeyOf(new Date(2026, 0, 5, 0, 1))).toBe("2026-01-05");
});
