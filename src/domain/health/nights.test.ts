import { sleepByDay } from "./nights";

/** A time of the nights around the 4th of May 2026: 23.5 is half past eleven on the 3rd, 31 the morning after. */
const at = (hour: number) => new Date(2026, 4, 3, 0, hour * 60).toISOString();
const record = (start: number, end: number, stages?: [number, number, number][]) => ({
  startTime: at(start),
  endTime: at(end),
  stages: stages?.map(([stage, from, to]) => ({ stage, startTime: at(from), endTime: at(to) })),
});

test("a night belongs to the day on which it ends; without stages it counts whole", () => {
  expect([...sleepByDay([record(23.5, 31)])]).toEqual([
    ["2026-05-04", { sleepMinutes: 450, sleepStart: at(23.5), sleepEnd: at(31) }],
  ]);
});

test("awake time shows among the stages but neither counts nor widens the night", () => {
  const night = record(23, 32, [
    [1, 23, 24],
    [4, 24, 27],
    [5, 27, 28],
    [3, 28, 28.5],
    [2, 28.5, 29],
    [6, 29, 31],
    [1, 31, 32],
  ]);
  const { sleepStages, ...sleep } = sleepByDay([night]).get("2026-05-04") ?? {};
  expect(sleep).toEqual({ sleepMinutes: 6.5 * 60, sleepStart: at(24), sleepEnd: at(31) });
  expect(sleepStages?.map(({ stage }) => stage)).toEqual(["awake", "core", "deep", "rem", "awake"]);
  expect(sleepStages?.[1]).toEqual({ stage: "core", start: at(24), end: at(27) });
});

test.each([
  ["a night and a nap add up", [record(23, 31), record(38, 39)], 9 * 60],
  ["two that touch add up", [record(23, 27), record(27, 31)], 8 * 60],
  ["of two that overlap, the longer counts", [record(24, 30), record(23, 31)], 8 * 60],
  [
    "one with stages counts before a longer one without",
    [record(23, 32), record(24, 30, [[4, 24, 30]])],
    6 * 60,
  ],
  [
    "a night in two pieces counts before the whole without stages",
    [record(23, 31), record(23, 26, [[4, 23, 26]]), record(27, 31, [[5, 27, 31]])],
    7 * 60,
  ],
  ["one that ends before it begins doesn't count", [record(31, 23), record(24, 25)], 60],
])("%s", (_name, records, minutes) => {
  expect(sleepByDay(records).get("2026-05-04")?.sleepMinutes).toBe(minutes);
});
