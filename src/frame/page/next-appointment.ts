import { asArray } from "@/domain/replies";
import { calendarSessionKey, useCalendarAddedSessionKeys } from "@/hooks/calendar-sessions";
import { useCurrentUser } from "@/hooks/me";
import { useCoachSessions } from "@/hooks/sessions";

export interface Appointment {
  id?: string;
  scheduledAt?: string | null;
  /** In minutes. */
  duration?: number | null;
  status?: string;
  sessionType?: "online" | "in_person" | "consultation" | "follow_up" | null;
}

const HOUR_MS = 3_600_000;
const WEEK_MS = 604_800_000;
const FETCHED = 50;

const takesPlace = ({ status }: Appointment): boolean => status === "scheduled" || status === "pending";

/** The earliest appointment from an hour before `since` until a week after it. */
export function nextAppointment(appointments: readonly Appointment[], since: number): Appointment | null {
  let next: Appointment | null = null;
  let earliest = since + WEEK_MS;
  for (const appointment of appointments.filter(takesPlace)) {
    const start = new Date(appointment.scheduledAt ?? Number.NaN).getTime();
    const isEarlier = next ? start < earliest : start <= earliest;
    if (start < since - HOUR_MS || !isEarlier) continue;
    next = appointment;
    earliest = start;
  }
  return next;
}

/** A client's next appointment with the coach, and whether it stands in the phone's calendar. */
export function useNextAppointment({ enabled = true }: { enabled?: boolean } = {}) {
  const me = useCurrentUser();
  const list = useCoachSessions(
    { clientId: me?.id, limit: FETCHED },
    { enabled: enabled && Boolean(me?.id) },
  );
  const added = useCalendarAddedSessionKeys().data ?? [];
  // Counted from the list's own time, so a list of yesterday still names what was next then.
  const session = nextAppointment(asArray(list.data as Appointment[] | undefined), list.dataUpdatedAt);
  const key = session && calendarSessionKey(session);
  return {
    session,
    coachName: me?.coach?.name ?? "",
    isAddedToCalendar: key !== null && added.includes(key),
  };
}
