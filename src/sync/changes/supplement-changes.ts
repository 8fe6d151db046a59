import { toIsoDate } from "@/domain/dates";
import type { SupplementLog } from "@/domain/nutrition/records";
import { now } from "@/platform/clock";
import { inList } from "../cache/in-reply";
import type { CacheEditor } from "../cache/optimistic-updates";
import type { QueuedEntry } from "./outbox-row";

export interface SupplementIntake {
  supplementId: string;
  dosage?: string | null;
  notes?: string | null;
  takenAt?: string;
  date?: string;
}

export const dayOfIntake = ({ takenAt, date }: SupplementIntake): string =>
  String(takenAt || date || "").slice(0, 10) || toIsoDate(new Date(now()));

/** The optimistic placeholder until the server's intake has arrived. */
export const buildOptimisticSupplementLog = (
  { supplementId, dosage, notes, takenAt }: SupplementIntake,
  { id, createdAt }: QueuedEntry,
): SupplementLog => ({
  id,
  supplementId,
  dosage: dosage || null,
  notes: notes || null,
  takenAt: takenAt || createdAt,
  pending: true,
});

const inLogsOf = (
  cache: CacheEditor,
  day: string,
  change: (logs: SupplementLog[]) => SupplementLog[],
): void =>
  cache.update(["nutrition", "supplement-logs"], (reply, key) => {
    const { date } = (key[2] ?? {}) as { date?: string };
    // A day that could not be read starts empty, so that what is taken shows.
    if (date === day) return inList(change)(reply ?? []);
    return date ? reply : inList(change)(reply);
  });

/** Puts an intake into the cached lists of its day, and into those of all days, unless they hold one already. */
export const patchSupplementLogsCache = (cache: CacheEditor, day: string, taken: SupplementLog): void =>
  inLogsOf(cache, day, (logs) =>
    logs.some(({ supplementId }) => supplementId === taken.supplementId) ? logs : [taken, ...logs],
  );

export const replaceSupplementLog = (
  cache: CacheEditor,
  day: string,
  id: string,
  saved: SupplementLog | null,
): void =>
  inLogsOf(cache, day, (logs) => (saved?.id ? logs.map((log) => (log.id === id ? saved : log)) : logs));
