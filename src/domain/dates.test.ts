import {
  buildRecentDayKeys,
  buildSparklinePoints,
  buildWeekDayKeys,
  daysBetween,
  fromIsoDate,
  progressRatio,
  readMoment,
  shiftedDate,
  startOfWeekMonday,
  storedDay,
  toIsoDate,
  volumeHeightToken,
  weeklyVolumeByWeekday,
  workoutsThisWeekCount,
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
  expect(storedDay("2026-03-05T23:30:00.000Z")).toBe("2026-03-05");
  expect(storedDay("yesterday")).toBeNull();
  expect(readMoment("2026-03-05")).toEqual(new Date(2026, 2, 5));
  expect(readMoment("2026-03-05T23:30:00.000Z")?.toISOString()).toBe("2026-03-05T23:30:00.000Z");
  expect([readMoment("yesterday"), readMoment(null), readMoment({})]).toEqual([null, null, null]);
});

test("weeks begin on Monday and hold seven days, also when the clocks change", () => {
  expect(startOfWeekMonday(new Date(2026, 3, 5, 9))).toEqual(new Date(2026, 2, 30));
  expect(startOfWeekMonday(new Date(2026, 3, 6))).toEqual(new Date(2026, 3, 6));
  for (const month of [2, 3, 8, 9, 10]) {
    const week = buildWeekDayKeys(new Date(2026, month, 4));
    expect(week.map((day) => day.getDay())).toEqual([1, 2, 3, 4, 5, 6, 0]);
    expect(week.every((day) => day.getHours() === 0)).toBe(true);
  }
  expect(buildRecentDayKeys(2)).toEqual([new Date(2026, 3, 8), new Date(2026, 3, 9)]);
});

test("ratios stay between nothing and everything", () => {
  expect([
    progressRatio(150, 100),
    progressRatio(5, 0),
    progressRatio("x", 5),
    progressRatio("1", "4"),
  ]).toEqual([1, 0, 0, 0.25]);
  expect([0, 0.1, 0.125, 0.5, 0.874, 0.875, 3].map(volumeHeightToken)).toEqual([0, 0, 30, 55, 70, 85, 85]);
});

test("workouts are counted on their local weekday", () => {
  const workouts = [
    { workoutDate: shiftedDate(NOW, -1).toISOString() },
    { createdAt: shiftedDate(NOW, -1).toISOString(), isCompleted: false },
    { workoutDate: "2026-04-05" },
    { workoutDate: "someday" },
  ];
  expect(weeklyVolumeByWeekday(workouts)[2]).toEqual({ count: 1, heightToken: 85 });
  expect(weeklyVolumeByWeekday(workouts)[6]).toEqual({ count: 1, heightToken: 85 });
  expect(workoutsThisWeekCount(workouts)).toBe(1);
  expect(workoutsThisWeekCount(null as never)).toBe(0);
});

test("a line needs two values", () => {
  expect(buildSparklinePoints([5, "x"])).toBe("");
  expect(buildSparklinePoints([5, 5])).toBe("8.0,88.0 312.0,88.0");
  expect(buildSparklinePoints([0, 10])).toBe("8.0,88.0 312.0,8.0");
});

test("whole periods of 24 hours since a date", () => {
  const now = new Date(2026, 2, 7, 12).getTime();
  expect([
    daysBetween(new Date(2026, 2, 5, 13), now),
    daysBetween(new Date(2027, 0, 1), now),
    daysBetween(null),
  ]).toEqual([1, 0, null]);
});
