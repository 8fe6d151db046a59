import { parseTimestamp, shiftedDate } from "../dates";
import type { Appointment } from "../records";

/** The axis reaches at least from here … */
export const SCHEDULE_DAY_START_HOUR = 8;
/** … to here. */
export const SCHEDULE_DAY_END_HOUR = 18;
export const SCHEDULE_SHOWN_STATUSES: readonly string[] = ["scheduled", "pending", "completed"];

const SHORTEST = 15;
const USUAL = 60;
const WHOLE_DAY = 1440;

export interface ScheduleBlock {
  id: string;
  clientId: string;
  clientName: string | null;
  sessionType: string;
  status: string;
  /** After midnight. */
  startMinutes: number;
  endMinutes: number;
  durationMinutes: number;
  /** Both in percent of the axis. An appointment may extend beyond its end. */
  offsetPercent: number;
  widthPercent: number;
}

export interface DailyScheduleLayout {
  /** In the order of their beginning, each on a row of its own. */
  blocks: ScheduleBlock[];
  hours: number[];
  firstHour: number;
  lastHour: number;
}

type Placed = Omit<ScheduleBlock, "offsetPercent" | "widthPercent">;

function placed(appointment: Appointment, midnight: Date, nextMidnight: Date): Placed[] {
  const { id = "", clientId = "", client, sessionType, status, duration } = appointment;
  const start = parseTimestamp(appointment.scheduledAt);
  const shownStatus = status || "scheduled";
  if (!start || start < midnight || start >= nextMidnight) return [];
  if (!SCHEDULE_SHOWN_STATUSES.includes(shownStatus)) return [];
  const startMinutes = start.getHours() * 60 + start.getMinutes();
  const durationMinutes = Math.max(SHORTEST, duration ?? USUAL);
  return [
    {
      id,
      clientId,
      clientName: client?.name || null,
      sessionType: sessionType || "online",
      status: shownStatus,
      startMinutes,
      endMinutes: Math.min(WHOLE_DAY, startMinutes + durationMinutes),
      durationMinutes,
    },
  ];
}

/** Places a day's appointments on an axis of hours. `day` is its local midnight. */
export function buildDailySchedule(
  appointments: readonly Appointment[] | null | undefined,
  day: Date,
): DailyScheduleLayout {
  const nextDay = shiftedDate(day, 1);
  const found = (appointments ?? [])
    .flatMap((appointment) => placed(appointment, day, nextDay))
    .sort((a, b) => a.startMinutes - b.startMinutes);
  const earliest = Math.floor((found[0]?.startMinutes ?? WHOLE_DAY) / 60);
  const latest = Math.ceil(Math.max(0, ...found.map(({ endMinutes }) => endMinutes)) / 60);
  const firstHour = Math.min(SCHEDULE_DAY_START_HOUR, earliest);
  const lastHour = Math.max(SCHEDULE_DAY_END_HOUR, latest);
  const percent = (minutes: number) => (minutes / ((lastHour - firstHour) * 60)) * 100;
  return {
    blocks: found.map((block) => ({
      ...block,
      offsetPercent: percent(block.startMinutes - firstHour * 60),
      widthPercent: percent(block.durationMinutes),
    })),
    hours: Array.from({ length: lastHour - firstHour + 1 }, (_, index) => firstHour + index),
    firstHour,
    lastHour,
  };
}
