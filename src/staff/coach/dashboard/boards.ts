import { isCoached } from "@/domain/staff/coach-client";
import { billDay } from "@/domain/staff/issued-bills";
import type { CoachClient, DueBill } from "@/domain/staff/records";
import type { DayKey } from "@/platform/today";

/** How many rows a board shows. */
export const DASHBOARD_BOARD_ROWS = 3;

const rateOf = ({ complianceRate }: CoachClient) => complianceRate ?? -1;

/**
 * The clients with the lowest compliance rate, those without one first. Pending and former clients log nothing, and
 * would always be among them.
 */
export const clientsFallingBehind = (clients: readonly CoachClient[]): CoachClient[] =>
  clients
    .filter(isCoached)
    .sort((a, b) => rateOf(a) - rateOf(b))
    .slice(0, DASHBOARD_BOARD_ROWS);

/** A bill may be paid until the end of its day. */
export function isOverdue({ dueDate }: DueBill, today: DayKey): boolean {
  const due = billDay(dueDate);
  return due !== null && due < today;
}
