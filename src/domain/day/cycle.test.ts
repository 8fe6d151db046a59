import { computeCycleStatus } from "./cycle";

const run = ["2026-11-01", "2026-11-02", "2026-11-03"];

test.each([
  ["a later day", "2026-12-05", [...run, "2026-11-30", "2026-11-29", "2026-11-29"], [false, null, 7, 22]],
  ["the third day of a first period", "2026-11-03", run, [true, 3, 3, null]],
  ["an overdue period", "2026-12-31", [...run, "2026-11-29"], [false, null, 33, 0]],
  ["a day after a forgotten one", "2026-11-05", [...run, "2026-11-05"], [true, 5, 5, null]],
  ["the seventh day after the last", "2026-11-10", [...run, "2026-11-10"], [true, 10, 10, null]],
  ["the eighth day after the last", "2026-11-11", [...run, "2026-11-11"], [true, 1, 1, 10]],
  ["days yet to come", "2026-11-02", [...run, "2026-11-29"], [true, 2, 2, null]],
])("the cycle on %s", (_what, todayIso, periodDates, expected) => {
  const status = computeCycleStatus({ todayIso, periodDates });
  expect([status?.isPeriodDay, status?.periodDay, status?.cycleDay, status?.daysUntilNextPeriod]).toEqual(
    expected,
  );
});

test("nothing is known without a past period", () => {
  expect(computeCycleStatus({ todayIso: "2026-10-01", periodDates: run })).toBeNull();
  expect(computeCycleStatus({ todayIso: "2026-10-01", periodDates: ["soon"] })).toBeNull();
});
