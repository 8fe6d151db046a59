import {
  buildRecentDayKeys,
  buildWeekDayKeys,
  daysBetween,
  fromIsoDate,
  onDay,
  parseDayKey,
  parseTimestamp,
  startOfWeekMonday,
  toIsoDate,
} from "./dates";

// A Thursday, in the week after New Zealand's clocks and before Germany's change.
const NOW = new Date(2026, 3, 9, 10, 30);
beforeEach(() => jest.useFakeTimers({ now: NOW }));
afterEach(() => jest.useRealTimers());

test("a moment belongs to its local day", () => {
  expect(toIsoDate(new Date(2026, 0, 5, 23, 30))).toBe("2026-01-05");
  expect(toIsoDate(new Date(2026, 0, 5, 0, 30))).toBe("2026-01-05");
});

test.each([
  ["2026-03-05", new Date(2026, 2, 5)],
  ["2026-03-05T12:00:00.000Z", new Date(2026, 2, 5)],
  ["2026-03", new Date(2026, 2, 1)],
  ["", NOW],
  ["soon", NOW],
  [null, NOW],
])("the day %p begins at %p", (day, date) => {
  expect(fromIsoDate(day)).toEqual(date);
});

test("a stored day is never converted, a stored moment always is", () => {
  expect(parseDayKey("2026-03-05T23:30:00.000Z")).toBe("2026-03-05");
  expect(parseDayKey("yesterday")).toBeNull();
  expect(parseTimestamp("2026-03-05")).toEqual(new Date(2026, 2, 5));
  expect(parseTimestamp("2026-03-05T23:30:00.000Z")?.toISOString()).toBe("2026-03-05T23:30:00.000Z");
  expect([parseTimestamp("yesterday"), parseTimestamp(null), parseTimestamp({})]).toEqual([null, null, null]);
});

test("what is dated for a day keeps it after a flight, be it today's or an earlier one", () => {
  const early = new Date(2026, 11, 25, 0, 30);
  expect(["2026-12-25", "2026-12-20"].map((day) => onDay(day, early))).toEqual([
    "2026-12-25T00:30:00",
    "2026-12-20T00:30:00",
  ]);
});

test("weeks begin on Monday and hold seven days, also when the clocks change", () => {
  expect(startOfWeekMonday(new Date(2026, 3, 5, 9))).toEqual(new Date(2026, 2, 30));
  expect(startOfWeekMonday(new Date(2026, 3, 6))).toEqual(new Date(2026, 3, 6));
  for (const month of [2, 3, 8, 9, 10]) {
    const week = buildWeekDayKeys(new Date(2026, month, 4));
    expect(week.map((day) => day.getDay())).toEqual([1, 2, 3, 4, 5, 6, 0]);
    expect(week).toEqual(week.map((day) => fromIsoDate(toIsoDate(day))));
  }
  expect(buildRecentDayKeys(2)).toEqual([new Date(2026, 3, 8), new Date(2026, 3, 9)]);
});

test("whole periods of 24 hours since a date", () => {
  const now = new Date(2026, 2, 7, 12).getTime();
  expect([
    daysBetween(new Date(2026, 2, 5, 13), now),
    daysBetween(new Date(2027, 0, 1), now),
    daysBetween(null),
  ]).toEqual([1, 0, null]);
});
