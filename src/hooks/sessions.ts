import { sessions } from "@/data/server/endpoints/sessions";
import { queryKeys } from "@/data/server/query-keys";
import type { Appointment } from "@/domain/records";
import type { Reply } from "@/domain/replies";
import { useRead } from "./core/read";
import type { ReadOptions } from "./core/read-options";
import { REFRESH } from "./core/refresh";
import { useWrite, type WriteOptions } from "./core/write";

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
export const useCoachSessions = (params?: SessionParams, options?: ReadOptions<Reply<Appointment[]>>) =>
  useRead<Reply<Appointment[]>>(queryKeys.sessionsList(params), () => sessions.list(params), options);

export const useBookSession = (options?: WriteOptions<NewSession>) =>
  useWrite({ write: (session: NewSession) => sessions.book(session), refresh: REFRESH.sessions }, options);

export const useRescheduleSession = (options?: WriteOptions<SessionChange>) =>
  useWrite(
    {
      write: ({ id, ...fields }: SessionChange) => sessions.reschedule(id, fields),
      refresh: REFRESH.sessions,
    },
    options,
  );

export const useCompleteSession = (options?: WriteOptions<string>) =>
  useWrite({ write: (id: string) => sessions.complete(id), refresh: REFRESH.sessions }, options);
