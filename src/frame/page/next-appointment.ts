import type { Appointment } from "@/domain/records";
import { asArray } from "@/domain/replies";
import { useCoachSessions } from "@/hooks/appointments";
import { calendarSessionKey, useCalendarAddedSessionKeys } from "@/hooks/calendar-sessions";
import { useCurrentUser } from "@/hooks/me";
import { hasBeenFetched } from "@/hooks/query-status";

const HOUR_MS = 3_600_000;
const WEEK_MS = 604_800_000;
const FETCHED = 50;

const takesPlace = ({ status }: Appointment): boolean => status === "scheduled" || status === "pending";

const startOf = ({ scheduledAt }: Appointment): number => new Date(scheduledAt ?? Number.NaN).getTime();

/** Appointments that take place from an hour before `since`, in the order of the list. */
export const upcomingAppointments = (appointments: readonly Appointment[], since: number): Appointment[] =>
  appointments.filter((one) => takesPlace(one) && startOf(one) >= since - HOUR_MS);

/** The earliest appointment from an hour before `since` until `within` milliseconds after it, by default a week. */
export function nextAppointment(
  appointments: readonly Appointment[],
  since: number,
  within = WEEK_MS,
): Appointment | null {
  let next: Appointment | null = null;
  let earliest = since + within;
  for (const appointment of upcomingAppointments(appointments, since)) {
    const start = startOf(appointment);
    const isEarlier = next ? start < earliest : start <= earliest;
    if (!isEarlier) continue;
    next = appointment;
    earliest = start;
  }
  return next;
}

/** A client's appointments with the coach. */
export function useOwnAppointments({ enabled = true }: { enabled?: boolean } = {}) {
  const id = useCurrentUser()?.id;
  return useCoachSessions({ clientId: id, limit: FETCHED }, { enabled: enabled && Boolean(id) });
}

/** A client's next appointment with the coach, and whether it was added to the phone's calendar. */
export function useNextAppointment({ enabled, within }: { enabled?: boolean; within?: number } = {}) {
  const me = useCurrentUser();
  const list = useOwnAppointments({ enabled });
  const added = useCalendarAddedSessionKeys().data ?? [];
  // Relative to the time of the fetch, so that a list cached yesterday still has the appointment that was next then.
  const session = nextAppointment(asArray(list.data), list.dataUpdatedAt, within);
  const key = session && calendarSessionKey(session);
  return {
    session,
    /** It isn't known yet whether there is one. */
    isUnread: !hasBeenFetched(list),
    isFailed: !hasBeenFetched(list) && list.isError,
    // The client may have another coach by now.
    coachName: session?.coach?.name || me?.coach?.name || "",
    isAddedToCalendar: key !== null && added.includes(key),
  };
}
