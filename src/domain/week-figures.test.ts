import { shiftedDate } from "./dates";
import {
  buildSparklinePoints,
  progressRatio,
  volumeHeightToken,
  weeklyVolumeByWeekday,
  workoutsThisWeekCount,
} from "./week-figures";

// A Thursday.
const NOW = new Date(2026, 3, 9, 10, 30);
beforeEach(() => jest.useFakeTimers({ now: NOW }));
afterEach(() => jest.useRealTimers());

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
