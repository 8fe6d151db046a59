import { useState } from "react";
import { sessions } from "@/data/server/endpoints/sessions";
import { queryKeys } from "@/data/server/query-keys";
import type { Appointment } from "@/domain/records";
import { asArray } from "@/domain/replies";
import { REFRESH } from "@/sync/cache/refresh";
import { useRead } from "./core/read";
import type { ReadOptions } from "./core/read-options";
import type { WriteOptions } from "./core/write";
import { useStaffWrite } from "./staff/staff-write";

interface SessionParams {
  clientId?: string;
  coachId?: string;
  limit?: number;
}

interface NewSession {
  coachId: string;
  clientId: string;
  scheduledAt: string;
  sessionType: string;
  /** In minutes. */
  duration: number;
  notes?: string;
}

interface SessionChange {
  id: string;
  scheduledAt?: string;
  sessionType?: string;
  status?: string;
}

/** Appointments: a client's own, or all of a coach. */
export const useCoachSessions = (params?: SessionParams, options?: ReadOptions) =>
  useRead(queryKeys.sessionsList(params), () => sessions.list(params), options);

/** As many as a coach's calendar shows. */
const WHOLE_CALENDAR = 500;

const calendarOf = (coachId: string) => {
  const params = { coachId, limit: WHOLE_CALENDAR };
  return { queryKey: queryKeys.sessionsList(params), read: () => sessions.list(params) };
};

/** All appointments of a coach. */
export const useCoachCalendar = (coachId: string | undefined) =>
  useCoachSessions({ coachId, limit: WHOLE_CALENDAR }, { enabled: Boolean(coachId) });

const isSameSession = (one: Appointment, sent: NewSession): boolean =>
  (one.clientId ?? one.client?.id) === sent.clientId &&
  one.sessionType === sent.sessionType &&
  one.status !== "cancelled" &&
  Date.parse(one.scheduledAt ?? "") === Date.parse(sent.scheduledAt);

/**
 * Corrects an appointment that a lost try has booked. Its client can't be changed: for another client it is cancelled
 * and a new one is booked.
 */
async function changeNewSession(id: string, changes: object, session: NewSession): Promise<unknown> {
  if (!("clientId" in changes)) return sessions.reschedule(id, changes);
  await sessions.reschedule(id, { status: "cancelled" });
  return sessions.book(session);
}

/** One instance per form, to tell a retry from another form's appointment. */
export function useBookSession(options?: WriteOptions<NewSession>) {
  const [form] = useState(() => ({}));
  return useStaffWrite(
    {
      write: (session: NewSession) => sessions.book(session),
      // Deduplicates retries: the client would be notified of a second appointment.
      dedupe: {
        list: ({ coachId }: NewSession) => calendarOf(coachId),
        same: isSameSession,
        isUnique: true,
        form,
        change: changeNewSession,
      },
      settled: REFRESH.sessions,
    },
    options,
  );
}

export const useRescheduleSession = (options?: WriteOptions<SessionChange>) =>
  useStaffWrite(
    {
      write: ({ id, ...fields }: SessionChange) => sessions.reschedule(id, fields),
      // The client may know of the change already, although its response got lost.
      settled: REFRESH.sessions,
    },
    options,
  );

interface SessionEdit {
  id: string;
  coachId: string;
  /** Builds the request from the latest version of the appointment; null if nothing is left to change. */
  change: (latest: Appointment) => Omit<SessionChange, "id"> | null;
}

/** Refetches an appointment before changing it: its client may have cancelled. */
export const useEditSession = (options?: WriteOptions<SessionEdit>) =>
  useStaffWrite(
    {
      write: async ({ id, coachId, change }: SessionEdit) => {
        const latest = asArray(await calendarOf(coachId).read()).find((one) => one.id === id);
        if (!latest) throw new Error(`The calendar has no appointment ${id}`);
        const fields = change(latest);
        return fields ? sessions.reschedule(id, fields) : latest;
      },
      settled: REFRESH.sessions,
    },
    options,
  );

export const useCompleteSession = (options?: WriteOptions<string>) =>
  useStaffWrite({ write: (id: string) => sessions.complete(id), settled: REFRESH.sessions }, options);
