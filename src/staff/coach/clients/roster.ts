import { type Conversation, ofCoach } from "@/domain/messages/records";
import { displayName, isCoached, ON_TRACK, statusOf } from "@/domain/staff/coach-client";
import type { CoachClient } from "@/domain/staff/records";
import { asTyped } from "@/i18n/as-typed";
import { compareCoachTableValues } from "@/ui/staff/lists/table-sort";

/** An active client who does less than was agreed. */
export const needsAttention = (client: CoachClient): boolean =>
  statusOf(client) === "active" && (client.complianceRate ?? ON_TRACK) < ON_TRACK;

/** How many messages of each client wait to be read, by the client's id; those without a chat aren't there. */
export type UnreadCounts = ReadonlyMap<string, number>;

export function unreadByClient(conversations: readonly Conversation[]): UnreadCounts {
  const counts = new Map<string, number>();
  for (const { clientId, unreadCount = 0 } of ofCoach(conversations))
    if (clientId) counts.set(clientId, (counts.get(clientId) ?? 0) + unreadCount);
  return counts;
}

/** Whoever waits or has left can't be written to, but an old chat can still be read. */
export const canBeWrittenTo = (client: CoachClient, unread: UnreadCounts): boolean =>
  isCoached(client) || unread.has(client.id ?? "");

type Matches = (client: CoachClient, unread: UnreadCounts) => boolean;

const hasStatus =
  (status: string): Matches =>
  (client) =>
    statusOf(client) === status;

const FILTERS = {
  all: () => true,
  // Those who need attention have a chip of their own.
  active: (client) => statusOf(client) === "active" && !needsAttention(client),
  attention: needsAttention,
  paused: hasStatus("paused"),
  pending: hasStatus("pending"),
  unread: ({ id = "" }, unread) => (unread.get(id) ?? 0) > 0,
  inactive: hasStatus("inactive"),
} satisfies Record<string, Matches>;

export type RosterFilter = keyof typeof FILTERS;
export const ROSTER_FILTERS = Object.keys(FILTERS) as RosterFilter[];

/** Offered only while somebody is there. */
const WITH_SOMEBODY: readonly RosterFilter[] = ["pending", "inactive"];

export const matchesFilter = (client: CoachClient, filter: RosterFilter, unread: UnreadCounts): boolean =>
  FILTERS[filter](client, unread);

/** The filters on offer, each with how many clients it shows. */
export const offeredFilters = (clients: readonly CoachClient[], unread: UnreadCounts) =>
  ROSTER_FILTERS.map((value) => ({
    value,
    count: clients.filter((client) => matchesFilter(client, value, unread)).length,
  })).filter(({ value, count }) => count > 0 || !WITH_SOMEBODY.includes(value));

/** What a coach looks at of the list. */
export interface RosterView {
  search: string;
  /** The filter that was tapped. */
  chosen: RosterFilter | null;
}

export const FIRST_VIEW: RosterView = { search: "", chosen: null };

/**
 * Whoever types a name means anybody; whoever has chosen a filter searches within it. It counts as long as it is offered:
 * the one of those who wait goes when the last of them has been accepted.
 */
export function filterOf(
  { search, chosen }: RosterView,
  clients: readonly CoachClient[],
  unread: UnreadCounts,
): RosterFilter {
  const isOffered =
    chosen !== null &&
    (!WITH_SOMEBODY.includes(chosen) || clients.some((client) => matchesFilter(client, chosen, unread)));
  if (isOffered) return chosen;
  return search.trim() ? "all" : "active";
}

/** The clients whom the search finds, by name. */
export function rosterRows(
  clients: readonly CoachClient[],
  view: RosterView,
  unread: UnreadCounts,
): CoachClient[] {
  const filter = filterOf(view, clients, unread);
  const wanted = asTyped(view.search);
  const isFound = ({ name, email, username }: CoachClient) =>
    [name, email, username].some((text) => asTyped(text).includes(wanted));
  return clients
    .filter((client) => matchesFilter(client, filter, unread) && isFound(client))
    .map((client) => ({ client, key: displayName(client).toLowerCase() }))
    .sort((a, b) => compareCoachTableValues(a.key, b.key))
    .map(({ client }) => client);
}
