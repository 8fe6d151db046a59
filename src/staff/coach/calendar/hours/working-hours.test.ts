import type { CoachAvailabilityDay } from "@/domain/staff/records";
import {
  AVAILABILITY_DAYS,
  endsTooEarly,
  groupsFromSchedule,
  isEvenedOut,
  rowsToSchedule,
  scheduleFromGroups,
  scheduleToPayload,
} from "./working-hours";

const groupsOf = (rows: readonly CoachAvailabilityDay[]) => groupsFromSchedule(rowsToSchedule(rows));

test("days with several spans become one span for the whole group, and all seven days are written", () => {
  const groups = groupsOf([
    { day: "Monday", timeSlots: ["09:00-12:00", "13:00-18:00"] },
    { day: "tuesday", timeSlots: ["10:00-16:00"] },
    { day: "friday", timeSlots: [] },
    { day: "someday", timeSlots: ["01:00-23:00"] },
  ]);
  expect(groups).toEqual({
    weekday: { open: true, startHour: 9, endHour: 18 },
    weekend: { open: false, startHour: 9, endHour: 17 },
  });
  expect(scheduleToPayload(scheduleFromGroups(groups))).toEqual(
    AVAILABILITY_DAYS.map((day, index) => ({ day, timeSlots: index < 5 ? ["09:00-18:00"] : [] })),
  );
});

test.each<[string, [number, number]]>([
  ["09:30-17:45", [9, 17]],
  [" 8 - 24:00", [8, 24]],
  ["in the morning", [9, 17]],
  ["25:00-30:00", [9, 17]],
  ["10:00", [10, 17]],
  ["0-7-9", [0, 7]],
])("a day open %p is open from hour to hour: %p", (slot, [startHour, endHour]) => {
  expect(groupsOf([{ day: "sunday", timeSlots: [slot] }]).weekend).toEqual({
    open: true,
    startHour,
    endHour,
  });
});

test.each([
  [9, 9, true, true],
  [24, 24, true, true],
  [23, 24, true, false],
  [17, 9, false, false],
])("%p to %p, open %p, ends too early: %p", (startHour, endHour, open, tooEarly) => {
  expect(endsTooEarly({ open, startHour, endHour })).toBe(tooEarly);
});

const weekdays = (...timeSlots: string[]) => AVAILABILITY_DAYS.slice(0, 5).map((day) => ({ day, timeSlots }));

test.each<[string, readonly CoachAvailabilityDay[], boolean]>([
  ["nothing stored", [], false],
  ["what the editor writes", weekdays("09:00-17:00"), false],
  ["the same in other words", weekdays(" 9:00 - 17:00"), false],
  ["a break", weekdays("08:00-12:00", "13:00-20:00"), true],
  ["half hours", weekdays("09:30-17:00"), true],
  ["a free Friday", weekdays("09:00-17:00").slice(0, 4), true],
])("%s: saving would change more than was edited: %p", (_, rows, isLost) => {
  expect(isEvenedOut(rows)).toBe(isLost);
});
