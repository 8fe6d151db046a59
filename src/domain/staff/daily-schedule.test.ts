import type { Appointment } from "../records";
import { buildDailySchedule } from "./daily-schedule";

const DAY = new Date(2026, 2, 5);
const at = (hour: number, minute = 0, rest: Partial<Appointment> = {}): Appointment => ({
  id: `${hour}:${minute}`,
  scheduledAt: new Date(2026, 2, 5, hour, minute).toISOString(),
  ...rest,
});

test("an appointment stands where its hour is, for as long as it takes", () => {
  const { blocks, hours } = buildDailySchedule([at(10)], DAY);
  expect(blocks).toMatchObject([{ offsetPercent: 20, widthPercent: 10, durationMinutes: 60 }]);
  expect(hours).toEqual([8, 9, 10, 11, 12, 13, 14, 15, 16, 17, 18]);
  const early = buildDailySchedule([at(6), at(12)], DAY).blocks;
  expect(early.map(({ offsetPercent }) => offsetPercent)).toEqual([0, 50]);
});

test.each<[string, Appointment[], [number, number]]>([
  ["nothing", [], [8, 18]],
  ["an early one", [at(6, 30, { duration: 45 })], [6, 18]],
  ["a late one", [at(19, 10, { duration: 90 })], [8, 21]],
  ["one over midnight", [at(23, 30, { duration: 60 })], [8, 24]],
])("the axis makes room for %s", (_name, appointments, axis) => {
  const { firstHour, lastHour } = buildDailySchedule(appointments, DAY);
  expect([firstHour, lastHour]).toEqual(axis);
});

test("shows what takes place on this day, in its order, and nothing else", () => {
  const appointments = [
    at(14),
    at(9, 0, { id: "first", duration: 5 }),
    at(9, 0, { id: "second", status: "completed" }),
    at(11, 0, { status: "cancelled" }),
    at(24),
    at(-1),
    { id: "unreadable", scheduledAt: "soon" },
  ];
  const { blocks } = buildDailySchedule(appointments, DAY);
  expect(blocks.map(({ id, durationMinutes }) => [id, durationMinutes])).toEqual([
    ["first", 15],
    ["second", 60],
    ["14:0", 60],
  ]);
});
