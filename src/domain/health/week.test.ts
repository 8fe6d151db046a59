import { healthWeekDays, weekEndingOn, weightPoints, workoutDays } from "./week";

test.each([
  ["2026-01-03", "2025-12-28"],
  // The clocks change in these weeks in Los Angeles and in Auckland.
  ["2026-03-09", "2026-03-03"],
  ["2026-11-02", "2026-10-27"],
  ["2026-04-06", "2026-03-31"],
  ["2026-09-28", "2026-09-22"],
])("the week that ends on %s begins on %s and has seven days", (anchor, first) => {
  const dates = weekEndingOn(anchor);
  expect([dates[0], dates.at(-1), new Set(dates).size]).toEqual([first, anchor, 7]);
});

test("a day's log is found by its written date; a moment belongs to its local day; the later log wins", () => {
  const dates = ["2026-05-03", "2026-05-04", "2026-05-05"];
  const log = (logDate: unknown, sleepHours: number) =>
    ({ logDate, lifestyleMetrics: { sleepHours } }) as { logDate: string };
  const days = healthWeekDays(
    dates,
    [null, { steps: 5, sleepMinutes: 1 }, null],
    [
      log("2026-05-03T23:30:00.000Z", 5),
      log("2026-05-03", 6),
      log(new Date(2026, 4, 5, 23, 30).getTime(), 7),
      log(undefined, 8),
    ],
  );
  expect(days.map(({ values }) => [values.sleep, values.steps])).toEqual([
    [360, null],
    [1, 5],
    [420, null],
  ]);
});

test("a day with refused meals only has eaten nothing; one without meals says nothing", () => {
  const food = { calories: 300, protein: 10, carbs: 10, fat: 10 };
  const eaten = (mealLogs: { status?: string; foods: object[] }[]) =>
    healthWeekDays(["2026-05-04"], [], [{ logDate: "2026-05-04", mealLogs }])[0]?.eaten;
  expect(eaten([])).toBeNull();
  expect(eaten([{ status: "rejected", foods: [food] }])).toEqual({
    calories: 0,
    protein: 0,
    carbs: 0,
    fat: 0,
  });
});

test("a finished workout marks the local day of its start", () => {
  const late = new Date(2026, 4, 3, 23, 45).toISOString();
  const early = new Date(2026, 4, 5, 0, 10).toISOString();
  const days = workoutDays([
    { workoutDate: late },
    { date: early, isCompleted: true },
    { workoutDate: new Date(2026, 4, 4, 12).toISOString(), isCompleted: false },
    {},
  ]);
  expect([...days]).toEqual(["2026-05-03", "2026-05-05"]);
});

test("weights of the last 90 days keep their day in every time zone; what is no weight gives no point", () => {
  const points = weightPoints(
    [
      { date: "2026-05-06", weight: 81 },
      { date: "2026-05-04T23:30:00.000Z", weight: "80.5" },
      { date: "2026-02-02", weight: 90 },
      { date: "2026-02-04", weight: 85 },
      { date: "2026-05-01", weight: 0 },
      { date: "2026-05-01", weight: "" },
      { date: "soon", weight: 80 },
      { weight: 80 },
    ],
    "2026-05-04",
  );
  expect(points.map(({ time, value }) => [new Date(time).getDate(), value])).toEqual([
    [4, 85],
    [4, 80.5],
    [6, 81],
  ]);
});
