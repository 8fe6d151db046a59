import { newDayOf } from "./DayLine";

test("the date is above the first message of a day, and again after a message without a time", () => {
  const times = [
    "2026-03-05T23:50:00",
    "2026-03-05T23:59:00",
    "2026-03-06T00:01:00",
    "no time",
    "2026-03-06T09:00:00",
  ];
  const thread = times.map((createdAt) => ({ id: createdAt, createdAt }));
  expect(thread.map((message, index) => newDayOf(message, thread[index - 1])?.getDate() ?? null)).toEqual([
    5,
    null,
    6,
    null,
    6,
  ]);
});
