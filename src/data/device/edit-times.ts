import { parseTimestamp } from "@/domain/dates";
import { now } from "@/platform/clock";

// `updatedAt` decides which of two versions of a record is newer, on this phone and compared with the server's.

interface Dated {
  pulledAt?: unknown;
  updatedAt?: unknown;
}

const timeOf = (moment: unknown): number => parseTimestamp(moment)?.getTime() ?? 0;

/** Records without a time count as the oldest. */
export const changedAt = (record: object): number => timeOf((record as Dated).updatedAt);

/**
 * The `updatedAt` of an edit made now: even with a slow clock later than the last sync and the last edit, or it would
 * never reach the server.
 */
export function editTime(record: object): string {
  const { pulledAt, updatedAt } = record as Dated;
  return new Date(Math.max(now(), timeOf(pulledAt) + 1, timeOf(updatedAt) + 1)).toISOString();
}
