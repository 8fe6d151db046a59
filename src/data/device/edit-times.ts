import { readMoment } from "@/domain/dates";
import { now } from "@/platform/clock";

// When a record was changed tells which of two states is the newer one: on this phone, and beside the server's.

interface Dated {
  pulledAt?: unknown;
  updatedAt?: unknown;
}

const timeOf = (moment: unknown): number => readMoment(moment)?.getTime() ?? 0;

/** What never says when it was changed counts as the earliest. */
export const changedAt = (record: object): number => timeOf((record as Dated).updatedAt);

/**
 * When a record was edited: on a slow phone, too, later than its copy was taken and than its state before, or the edit
 * would never reach the server.
 */
export function editTime(record: object): string {
  const { pulledAt, updatedAt } = record as Dated;
  return new Date(Math.max(now(), timeOf(pulledAt) + 1, timeOf(updatedAt) + 1)).toISOString();
}
