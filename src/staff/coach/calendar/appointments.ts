import { parseTimestamp, toIsoDate } from "@/domain/dates";
import { twoDigits } from "@/domain/numbers";
import type { Appointment } from "@/domain/records";
import { buildScheduledAt } from "@/domain/staff/scheduled-at";
import { type Translate, textOr } from "@/i18n/translate";
import type { DayKey } from "@/platform/today";

export const SESSION_TYPES = ["online", "in_person", "consultation", "follow_up"] as const;
export type SessionType = (typeof SESSION_TYPES)[number];

export const isValidSessionType = (value: unknown): value is SessionType =>
  SESSION_TYPES.some((type) => type === value);

// Ready for use: no screen needs it yet.
export type AppointmentStatus = "scheduled" | "pending" | "cancelled" | "completed";

/** An appointment as the calendar draws it. */
export interface CalendarAppointment {
  id: string;
  clientId: string;
  /** The client's name. */
  client: string;
  type: string;
  /** Midnight of its day. */
  date: Date;
  /** "HH:MM" on this device's clock. */
  time: string;
  /** In minutes. */
  duration: number;
  status: string;
  raw: Appointment;
}

export const startOfDay = (moment: Date): Date =>
  new Date(moment.getFullYear(), moment.getMonth(), moment.getDate());

/** A key for a day within the calendar. It is faster than an ISO date, and must not be stored. */
export const dateKey = (day: Date): string => `${day.getFullYear()}-${day.getMonth()}-${day.getDate()}`;

export function toAppointment(raw: Appointment): CalendarAppointment {
  const start = parseTimestamp(raw.scheduledAt) ?? new Date(Number.NaN);
  return {
    id: raw.id ?? "",
    clientId: raw.clientId ?? raw.client?.id ?? "",
    client: raw.client?.name || "—",
    type: raw.sessionType || "online",
    date: startOfDay(start),
    time: `${twoDigits(start.getHours())}:${twoDigits(start.getMinutes())}`,
    duration: raw.duration ?? 60,
    status: raw.status || "scheduled",
    raw,
  };
}

export type AppointmentsByDay = ReadonlyMap<string, readonly CalendarAppointment[]>;

/** The appointments of each day by its `dateKey`, the earliest first. */
export function appointmentsByDay(appointments: readonly CalendarAppointment[]): AppointmentsByDay {
  const days = new Map<string, CalendarAppointment[]>();
  for (const appointment of appointments) {
    const key = dateKey(appointment.date);
    const day = days.get(key);
    if (day) day.push(appointment);
    else days.set(key, [appointment]);
  }
  for (const day of days.values()) day.sort((a, b) => (a.time < b.time ? -1 : a.time > b.time ? 1 : 0));
  return days;
}

/** Counts the appointments between two days, the second one excluded, and how many of them are pending. */
export function countWithin(appointments: readonly CalendarAppointment[], from: Date, until: Date) {
  const within = appointments.filter(({ date }) => date >= from && date < until);
  return { all: within.length, pending: within.filter(({ status }) => status === "pending").length };
}

export const sessionTypeLabel = (t: Translate, type: string): string =>
  textOr(t, `coach.calendar.sessionType.${type || "online"}`, type || t("adminx.session"));

/** "scheduled" is shown as "confirmed" everywhere. */
export const statusLabel = (t: Translate, status: string): string =>
  textOr(t, `adminx.${status === "scheduled" ? "confirmed" : status}`, status);

/** Whether it is scheduled, and had begun when the calendar was last looked at. */
export function canBeCompleted({ status, date, raw }: CalendarAppointment, renderedAt: number): boolean {
  const start = parseTimestamp(raw.scheduledAt) ?? date;
  return status === "scheduled" && start.getTime() <= renderedAt;
}

export const canBeCancelled = ({ status }: CalendarAppointment): boolean =>
  status !== "cancelled" && status !== "completed";

/** The fields of the appointment's form. */
export interface AppointmentForm {
  clientId: string;
  type: SessionType;
  date: DayKey;
  /** "HH:MM" */
  time: string;
  status: string;
}

export const newAppointment = (date: DayKey): AppointmentForm => ({
  clientId: "",
  type: "online",
  date,
  time: "09:00",
  status: "scheduled",
});

export const formOf = ({ clientId, type, date, time, status }: CalendarAppointment): AppointmentForm => ({
  clientId,
  type: isValidSessionType(type) ? type : "online",
  date: toIsoDate(date),
  time,
  status,
});

/** The body of an edit. Untouched fields keep the values of the latest version. */
export function editedFields(latest: Appointment, touched: Partial<AppointmentForm>) {
  const { date, time, type, status } = { ...formOf(toAppointment(latest)), ...touched };
  const isMoved = touched.date !== undefined || touched.time !== undefined;
  return {
    scheduledAt: isMoved ? buildScheduledAt(date, time) : (latest.scheduledAt ?? undefined),
    sessionType: type,
    status,
  };
}

/** The start of a slot such as "09:00-12:00", or null. */
export function startOfSlot(slot: string): string | null {
  const [, hour = "", minute = "00"] = /^\s*([01]?\d|2[0-3])(?::([0-5]\d))?\s*(?:-|$)/.exec(slot) ?? [];
  return hour ? `${hour.padStart(2, "0")}:${minute}` : null;
}
