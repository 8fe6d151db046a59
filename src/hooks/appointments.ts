import { failureCode } from "@/data/device/failure-kinds";
import { sessions } from "@/data/server/endpoints/sessions";
import { queryKeys } from "@/data/server/query-keys";
import type { Appointment } from "@/domain/records";
import { asArray } from "@/domain/replies";
import { useRead } from "./core/read";
import type { ReadOptions } from "./core/read-options";
import { REFRESH } from "./core/refresh";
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

const readCalendar = async (coachId: string) =>
  asArray(await sessions.list({ coachId, limit: WHOLE_CALENDAR }));

/** All appointments of a coach. */
export const useCoachCalendar = (coachId: string | undefined) =>
  useCoachSessions({ coachId, limit: WHOLE_CALENDAR }, { enabled: Boolean(coachId) });

/** A time may be taken by the very session that is being booked: an earlier answer got lost. */
async function bookOnce(session: NewSession): Promise<unknown> {
  try {
    return await sessions.book(session);
  } catch (error) {
    if (failureCode(error) !== "SLOT_TAKEN") throw error;
    const { coachId, clientId, scheduledAt, sessionType } = session;
    const calendar = await readCalendar(coachId).catch(() => []);
    const booked = calendar.find(
      (one) =>
        (one.clientId ?? one.client?.id) === clientId &&
        one.sessionType === sessionType &&
        one.status !== "cancelled" &&
        Date.parse(one.scheduledAt ?? "") === Date.parse(scheduledAt),
    );
    if (!booked) throw error;
    return booked;
  }
}

export const useBookSession = (options?: WriteOptions<NewSession>) =>
  useStaffWrite({ write: bookOnce, settled: REFRESH.sessions }, options);

export const useRescheduleSession = (options?: WriteOptions<SessionChange>) =>
  useStaffWrite(
    {
      write: ({ id, ...fields }: SessionChange) => sessions.reschedule(id, fields),
      // The client may know of it already, though the answer got lost.
      settled: REFRESH.sessions,
    },
    options,
  );

interface SessionEdit {
  id: string;
  coachId: string;
  /** Makes what is sent of the appointment as it stands by now; null when there is nothing to change any more. */
  change: (latest: Appointment) => Omit<SessionChange, "id"> | null;
}

/** Changes an appointment that may not be as it was when it was read: its client may have cancelled. */
export const useEditSession = (options?: WriteOptions<SessionEdit>) =>
  useStaffWrite(
    {
      write: async ({ id, coachId, change }: SessionEdit) => {
        const latest = (await readCalendar(coachId)).find((one) => one.id === id);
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
