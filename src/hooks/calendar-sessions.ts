import { createStore, get, update } from "@/data/device/stores";
import { queryKeys } from "@/data/server/query-keys";
import { useRead } from "./core/read";
import { useWrite, type WriteOptions } from "./core/write";

const store = createStore("korvane-calendar-added", "sessions");
const ITEM = "addedSessionKeys";
const KEPT = 50;

interface CalendarSession {
  id?: string | null;
  scheduledAt?: string | null;
}

/** Identifies an appointment together with its time: once rescheduled, it may be added to the calendar again. */
export const calendarSessionKey = ({ id, scheduledAt }: CalendarSession): string | null =>
  id ? `${id}:${scheduledAt ?? ""}` : null;

const asKeys = (stored: unknown): string[] => (Array.isArray(stored) ? stored : []);

export const readCalendarAddedSessionKeys = async (): Promise<string[]> => asKeys(await get(ITEM, store));

/** Remembers that an appointment was added to the phone's calendar; the newest come first. */
export async function rememberCalendarAddedSession(session: CalendarSession): Promise<void> {
  const key = calendarSessionKey(session);
  if (!key) return;
  await update<unknown>(
    ITEM,
    (stored) => {
      const keys = asKeys(stored);
      return keys.includes(key) ? keys : [key, ...keys].slice(0, KEPT);
    },
    store,
  );
}

export const useCalendarAddedSessionKeys = () =>
  useRead(queryKeys.calendarAddedSessions, readCalendarAddedSessionKeys, {
    staleTime: Number.POSITIVE_INFINITY,
  });

export const useRememberCalendarAddedSession = (options?: WriteOptions<CalendarSession, void>) =>
  useWrite({ write: rememberCalendarAddedSession, refresh: [queryKeys.calendarAddedSessions] }, options);
