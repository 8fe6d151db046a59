import type { Measurement } from "../day/records";
import type { WorkoutLog } from "../training/records";
import { extraSourceIdsOf, isDayTaken, measurementDayKey, mergeMeasurementsByDay } from "./measurement-days";
import { progressFromRecords, progressView } from "./progress";

const photo = (id: string) => ({ id, url: `/${id}` });
const morning: Measurement = {
  id: "morning",
  date: "2026-05-04T07:00:00.000Z",
  weight: 80,
  waist: "90",
  notes: "slept well",
  photos: [photo("front")],
};
const evening: Measurement = {
  id: "evening",
  date: "2026-05-04T20:00:00.000Z",
  weight: 79.6,
  waist: "",
  notes: null,
  photos: [photo("back")],
};

test("two check-ins of a day are merged into one with the values of both", () => {
  const [day, ...others] = mergeMeasurementsByDay([evening, morning]);
  expect(others).toEqual([]);
  expect(day).toEqual({
    ...evening,
    waist: "90",
    notes: "slept well",
    photos: [photo("front"), photo("back")],
    sourceIds: ["morning", "evening"],
  });
  expect(day && extraSourceIdsOf(day)).toEqual(["morning"]);
});

test("of two with the same date the later made is the newer; days stand newest first; a dateless record stands alone", () => {
  const days = mergeMeasurementsByDay([
    null as never,
    { id: "a", date: "2026-05-04", createdAt: "2026-05-04T10:00:00Z", weight: 1 },
    { id: "b", date: "2026-05-04", createdAt: "2026-05-04T09:00:00Z", weight: 2 },
    { id: "c", date: "unknown" },
    { id: "d" },
    // In UTC this one is on the 4th.
    { id: "e", date: "2026-05-05T00:30:00+13:00" },
  ]);
  expect(days.map(({ id, weight }) => [id, weight])).toEqual([
    ["e", undefined],
    ["a", 1],
    ["c", undefined],
    ["d", undefined],
  ]);
});

test.each([
  ["2026-05-04T23:30:00-08:00", "2026-05-04"],
  [Date.parse("2026-05-04T23:30:00Z"), "2026-05-04"],
  ["", ""],
  [null, ""],
  ["soon", ""],
])("the day of %p is %p", (date, day) => expect(measurementDayKey(date)).toBe(day));

test("an entry can't be moved to a day that has one, since they would be merged", () => {
  const days = mergeMeasurementsByDay([
    morning,
    evening,
    { id: "weighed", date: "2026-05-02", weight: 81 },
    { id: "seen", date: "2026-05-01", weight: null, photos: [photo("side")] },
    { id: "deleted", date: "2026-04-30", weight: null, photos: [] },
  ]);
  const [edited] = days;
  const isTaken = (day: string, among = days) => edited && isDayTaken(day, edited, among);
  expect(["2026-05-02", "2026-05-01"].map((day) => isTaken(day))).toEqual([true, true]);
  expect(["2026-05-04", "2026-05-03", "2026-04-30"].map((day) => isTaken(day))).toEqual([
    false,
    false,
    false,
  ]);
  // One of its own check-ins has moved there already, so the others may follow.
  expect(isTaken("2026-05-05", mergeMeasurementsByDay([{ ...morning, date: "2026-05-05" }]))).toBe(false);
});

test("the summary knows from when the latest weight and body fat are", () => {
  const measurements = [
    { id: "3", date: "2026-05-04", weight: " " },
    { id: "2", date: "2026-05-02", weight: "81" },
    { id: "1", date: "2026-04-01", weight: 84, bodyFat: "22.5" },
  ];
  const expected = {
    latestWeight: 81,
    latestWeightDate: "2026-05-02",
    latestBodyFat: 22.5,
    latestBodyFatDate: "2026-04-01",
  };
  const progress = { measurements, summary: { latestWeight: 81 }, workoutLogs: [{ id: "w" }] };
  for (const reply of [progress, { data: progress }]) {
    expect(progressView(reply).summary).toEqual(expected);
    expect(progressView(reply).workoutLogs).toHaveLength(1);
  }
  expect(progressView(undefined)).toEqual({
    measurements: [],
    workoutLogs: [],
    summary: { latestWeightDate: null, latestBodyFat: null, latestBodyFatDate: null },
  });
});

test("the device counts the month as the server does, by local days", () => {
  const today = new Date(2026, 4, 20);
  const log = (month: number, day: number, hour: number, rest: WorkoutLog = {}): WorkoutLog => ({
    date: new Date(2026, month, day, hour).toISOString(),
    ...rest,
  });
  const logs = [
    log(3, 30, 23, { isCompleted: true }),
    log(4, 1, 0, { isCompleted: true }),
    log(4, 2, 18, { status: "completed" }),
    log(4, 3, 18, { status: "in_progress" }),
  ];
  const weights = [
    { id: "old", date: "2026-01-01", weight: 82.4 },
    { id: "new", date: "2026-05-01", weight: "81.9" },
    { id: "none", date: "2026-05-02", weight: null },
  ];
  const { summary, workoutLogs, measurements } = progressFromRecords(weights, logs, today);
  expect(summary).toEqual({
    latestWeight: 81.9,
    weightChange: -0.5,
    workoutCount: 3,
    workoutsCompleted: 2,
    workoutsTotal: 3,
    complianceRate: 67,
  });
  expect(workoutLogs[0]?.status).toBe("in_progress");
  expect(measurements[0]?.id).toBe("none");
  expect(progressFromRecords(weights.slice(1), [], today).summary).toMatchObject({
    weightChange: null,
    complianceRate: null,
    workoutsTotal: 0,
  });
});

test("of two weighings of the same day the later one counts, in whichever order they are stored", () => {
  const first = { id: "1", date: "2026-05-01", weight: 82, createdAt: "2026-05-01T07:00:00.000Z" };
  const second = { ...first, id: "2", weight: 81.5, createdAt: "2026-05-01T07:05:00.000Z" };
  for (const kept of [
    [first, second],
    [second, first],
  ])
    expect(progressFromRecords(kept, [], new Date(2026, 4, 2)).summary.latestWeight).toBe(81.5);
});
