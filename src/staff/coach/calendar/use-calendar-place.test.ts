import { act, renderHook, waitFor } from "@testing-library/react-native";
import { toIsoDate } from "@/domain/dates";
import { emitAppEvent } from "@/platform/events";
import { useCalendarPlace } from "./use-calendar-place";

beforeEach(() => {
  jest.useFakeTimers({ now: new Date(2026, 2, 4, 22), doNotFake: ["queueMicrotask"] });
  emitAppEvent("focus");
});
afterEach(() => jest.useRealTimers());

test("the buttons page by week or by month, and a chosen day closes the month", () => {
  const { result } = renderHook(useCalendarPlace);
  const place = () => {
    const { selected, viewMonth, isMonthOpen, range } = result.current;
    return [selected, viewMonth, range.from, range.until]
      .map(toIsoDate)
      .concat(isMonthOpen ? "month" : "week");
  };
  expect(place()).toEqual(["2026-03-04", "2026-03-01", "2026-03-02", "2026-03-09", "week"]);
  act(() => result.current.showPrevious());
  expect(place()).toEqual(["2026-02-25", "2026-02-01", "2026-02-23", "2026-03-02", "week"]);

  act(() => result.current.toggleMonth());
  for (let month = 0; month < 2; month++) act(() => result.current.showNext());
  expect(place()).toEqual(["2026-02-25", "2026-04-01", "2026-04-01", "2026-05-01", "month"]);
  const { monthCells } = result.current;
  expect([monthCells.length, ...[monthCells[0], monthCells[41]].map((day) => day && toIsoDate(day))]).toEqual(
    [42, "2026-03-30", "2026-05-10"],
  );

  act(() => result.current.showToday());
  expect(place()).toEqual(["2026-03-04", "2026-03-01", "2026-03-01", "2026-04-01", "month"]);
  act(() => result.current.select(new Date(2026, 3, 2)));
  expect(place()).toEqual(["2026-04-02", "2026-04-01", "2026-03-30", "2026-04-06", "week"]);
});

test("a new day is shown at midnight, unless another one was chosen", async () => {
  const { result } = renderHook(useCalendarPlace);
  jest.setSystemTime(new Date(2026, 2, 5, 0, 1));
  act(() => emitAppEvent("focus"));
  await waitFor(() => expect(toIsoDate(result.current.selected)).toBe("2026-03-05"));
  act(() => result.current.select(new Date(2026, 2, 5)));
  jest.setSystemTime(new Date(2026, 2, 6, 0, 1));
  act(() => emitAppEvent("focus"));
  await waitFor(() => expect(toIsoDate(result.current.today)).toBe("2026-03-06"));
  expect(toIsoDate(result.current.selected)).toBe("2026-03-05");
});
