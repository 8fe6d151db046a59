import { collatorFor } from "../formatters";
import type { CoachClient } from "./records";

/** How the coaching stands. */
export const statusOf = ({ assignmentStatus }: CoachClient): string => assignmentStatus || "active";

export const displayName = ({ name, username }: CoachClient): string => name || username || "";

/** From here on a client is on track, in percent. */
export const ON_TRACK = 70;

/** Their coach looks after them now: only then are a client's days open to the coach. */
export const isCoached = (client: CoachClient): boolean => ["active", "paused"].includes(statusOf(client));

/** Whether this status ends a coaching: the client has no coach then. */
export const endsCoaching = (status: string | undefined): boolean =>
  Boolean(status) && !isCoached({ assignmentStatus: status });

/** Those whom the coach looks after now, by name in the order of the language. Nobody else can be given anything. */
export function coachedByName(clients: readonly CoachClient[], language: string): CoachClient[] {
  const { compare } = collatorFor(language);
  return clients.filter(isCoached).sort((a, b) => compare(displayName(a), displayName(b)));
}
