import { type Conversation, coachConversations } from "@/domain/messages/records";
import { displayName, isCoached, ON_TRACK, statusOf } from "@/domain/staff/coach-client";
import type { CoachClient } from "@/domain/staff/records";
import { normalizeForSearch } from "@/i18n/normalize-for-search";
import { compareCoachTableValues } from "@/ui/staff/lists/table-sort";

/** Whether the client is active, but has a compliance rate below `ON_TRACK`. */
export const needsAttention = (client: CoachClient): boolean =>
  statusOf(client) === "active" && (client.complianceRate ?? ON_TRACK) < ON_TRACK;

/** The number of unread messages by client id. Clients without a chat are missing. */
export type UnreadCounts = ReadonlyMap<string, number>;

export function unreadByClient(conversations: readonly Conversation[]): UnreadCounts {
  const counts = new Map<string, number>();
  for (const { clientId, unreadCount = 0 } of coachConversations(conversations))
    if (clientId) counts.set(clientId, (counts.get(clientId) ?? 0) + unreadCount);
  return counts;
}

/** Nobody can write to pending or former clients, but an existing chat can still be read. */
export const canOpenChat = (client: CoachClient, unread: UnreadCounts): boolean =>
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

/** Hidden while empty. */
const HIDDEN_WHILE_EMPTY: readonly RosterFilter[] = ["pending", "inactive"];

export const matchesFilter = (client: CoachClient, filter: RosterFilter, unread: UnreadCounts): boolean =>
  FILTERS[filter](client, unread);

/** The filters on offer, each with how many clients it shows. */
export const offeredFilters = (clients: readonly CoachClient[], unread: UnreadCounts) =>
  ROSTER_FILTERS.map((value) => ({
    value,
    count: clients.filter((client) => matchesFilter(client, value, unread)).length,
  })).filter(({ value, count }) => count > 0 || !HIDDEN_WHILE_EMPTY.includes(value));

/** Search and filter of the list. */
export interface RosterView {
  search: string;
  /** The filter that was tapped. */
  chosen: RosterFilter | null;
}

export const FIRST_VIEW: RosterView = { search: "", chosen: null };

/**
 * The chosen filter, as long as it is offered: "pending" disappears once the last pending client is accepted. By
 * default a search covers all clients, and without one the active ones are shown.
 */
export function filterOf(
  { search, chosen }: RosterView,
  clients: readonly CoachClient[],
  unread: UnreadCounts,
): RosterFilter {
  const isOffered =
    chosen !== null &&
    (!HIDDEN_WHILE_EMPTY.includes(chosen) || clients.some((client) => matchesFilter(client, chosen, unread)));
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
  const wanted = normalizeForSearch(view.search);
  const isFound = ({ name, email, username }: CoachClient) =>
    [name, email, username].some((text) => normalizeForSearch(text).includes(wanted));
  return clients
    .filter((client) => matchesFilter(client, filter, unread) && isFound(client))
    .map((client) => ({ client, key: displayName(client).toLowerCase() }))
    .sort((a, b) => compareCoachTableValues(a.key, b.key))
    .map(({ client }) => client);
}
