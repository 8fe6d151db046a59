import { collatorFor } from "../formatters";
import type { CoachClient } from "./records";

/** The status of the coaching. */
export const statusOf = ({ assignmentStatus }: CoachClient): string => assignmentStatus || "active";

export const displayName = ({ name, username }: CoachClient): string => name || username || "";

/** From here on a client is on track, in percent. */
export const ON_TRACK = 70;

/** Whether the client is coached at present: only then can the coach see their days. */
export const isCoached = (client: CoachClient): boolean => ["active", "paused"].includes(statusOf(client));

/** Whether this status ends a coaching: the client has no coach then. */
export const endsCoaching = (status: string | undefined): boolean =>
  Boolean(status) && !isCoached({ assignmentStatus: status });

/** The clients coached at present, sorted by name. Only they can be given anything. */
export function coachedByName(clients: readonly CoachClient[], language: string): CoachClient[] {
  const { compare } = collatorFor(language);
  return clients.filter(isCoached).sort((a, b) => compare(displayName(a), displayName(b)));
}
