import { twoDigits } from "@/domain/numbers";
import type { CoachAvailabilityDay } from "@/domain/staff/records";
import type { TextKey } from "@/i18n/translate";

export const AVAILABILITY_DAYS = [
  "monday",
  "tuesday",
  "wednesday",
  "thursday",
  "friday",
  "saturday",
  "sunday",
] as const;

type Day = (typeof AVAILABILITY_DAYS)[number];

/** The hours of a day, or of several days at once. They are kept while it is closed. */
export interface DayHours {
  open: boolean;
  startHour: number;
  endHour: number;
}

export const CLOSED: DayHours = { open: false, startHour: 9, endHour: 17 };

/** Days that have their hours in common. */
export const AVAILABILITY_GROUPS = [
  {
    id: "weekday",
    labelKey: "coach.availability.weekdays",
    days: ["monday", "tuesday", "wednesday", "thursday", "friday"],
  },
  { id: "weekend", labelKey: "coach.availability.weekend", days: ["saturday", "sunday"] },
] as const satisfies readonly { id: string; labelKey: TextKey; days: readonly Day[] }[];

export type GroupHours = Record<(typeof AVAILABILITY_GROUPS)[number]["id"], DayHours>;
export type Schedule = Record<Day, DayHours>;

const isDay = (name: string): name is Day => AVAILABILITY_DAYS.some((day) => day === name);

/** The stored working hours of each day. */
export function slotsByDay(rows: readonly CoachAvailabilityDay[]): ReadonlyMap<string, string[]> {
  return new Map(
    rows.map(({ day, timeSlots }) => [
      String(day).toLowerCase(),
      (timeSlots ?? []).map((slot) => String(slot ?? "")).filter(Boolean),
    ]),
  );
}

/** The hour at the beginning of a text such as "09:30". */
function hourOf(text = ""): number[] {
  const [digits] = /^\d{1,2}/.exec(text.trim()) ?? [];
  const hour = digits === undefined ? Number.NaN : Number(digits);
  return hour <= 24 ? [hour] : [];
}

/** One span from the earliest start to the latest end. */
function hoursOf(slots: readonly string[]): DayHours {
  const starts = slots.flatMap((slot) => hourOf(slot.split("-")[0]));
  const ends = slots.flatMap((slot) => hourOf(slot.split("-")[1]));
  return {
    open: true,
    startHour: starts.length > 0 ? Math.min(...starts) : CLOSED.startHour,
    endHour: ends.length > 0 ? Math.max(...ends) : CLOSED.endHour,
  };
}

const scheduleOf = (hoursOn: (day: Day) => DayHours) =>
  Object.fromEntries(AVAILABILITY_DAYS.map((day) => [day, hoursOn(day)])) as Schedule;

export const emptySchedule = (): Schedule => scheduleOf(() => CLOSED);

export function rowsToSchedule(rows: readonly CoachAvailabilityDay[]): Schedule {
  const schedule = emptySchedule();
  for (const [day, slots] of slotsByDay(rows))
    if (isDay(day) && slots.length > 0) schedule[day] = hoursOf(slots);
  return schedule;
}

/** One span over all open days of a group; its closed days are ignored. */
export function groupsFromSchedule(schedule: Schedule): GroupHours {
  const combinedHours = (days: readonly Day[]): DayHours => {
    const open = days.map((day) => schedule[day]).filter((hours) => hours.open);
    if (open.length === 0) return CLOSED;
    return {
      open: true,
      startHour: Math.min(...open.map(({ startHour }) => startHour)),
      endHour: Math.max(...open.map(({ endHour }) => endHour)),
    };
  };
  return Object.fromEntries(
    AVAILABILITY_GROUPS.map(({ id, days }) => [id, combinedHours(days)]),
  ) as GroupHours;
}

export const scheduleFromGroups = (groups: GroupHours): Schedule =>
  scheduleOf((day) => {
    const group = AVAILABILITY_GROUPS.find(({ days }) => days.some((one) => one === day));
    return group ? groups[group.id] : CLOSED;
  });

export const hourText = (hour: number): string => `${twoDigits(hour)}:00`;

/** All seven days, for the server keeps the week as a whole. */
export const scheduleToPayload = (schedule: Schedule): CoachAvailabilityDay[] =>
  AVAILABILITY_DAYS.map((day) => {
    const { open, startHour, endHour } = schedule[day];
    return { day, timeSlots: open ? [`${hourText(startHour)}-${hourText(endHour)}`] : [] };
  });

export const endsTooEarly = ({ open, startHour, endHour }: DayHours): boolean => open && endHour <= startHour;

const spansOf = (rows: readonly CoachAvailabilityDay[], day: Day) =>
  // "9:00 - 17:00" says the same as "09:00-17:00".
  (slotsByDay(rows).get(day) ?? [])
    .map((slot) => slot.replace(/\s/g, "").replace(/(^|-)(\d:)/g, "$10$2"))
    .join();

/** Whether the stored hours differ from the one span per group that is shown. Saving would replace them. */
export function isEvenedOut(rows: readonly CoachAvailabilityDay[]): boolean {
  const shown = scheduleToPayload(scheduleFromGroups(groupsFromSchedule(rowsToSchedule(rows))));
  return AVAILABILITY_DAYS.some((day) => spansOf(rows, day) !== spansOf(shown, day));
}
