import type { Query, QueryClient } from "@tanstack/react-query";
import { ANY, type KeyPattern, keyMatches } from "./key-match";
import { changesOn } from "./optimistic-updates";

/** The coach's view of every client's day. */
export const CLIENT_DAYS = ["coach", "clients", ANY, "today"] as const;

/** Queries to invalidate together, as key prefixes. */
export const REFRESH = {
  me: [["users", "me"]],
  meals: [["daily-logs"], ["dashboard"], ["nutrition"], ["meals"]],
  days: [["daily-logs"], ["dashboard"]],
  workouts: [["workout-logs"], ["dashboard"], ["platform", "musculature"], ["clients", "progress"]],
  training: [["routines"], ["programs"]],
  plans: [["plans"]],
  // A new weight changes the profile too, and what a coach sees of the day.
  body: [["body"], ["clients", "progress"], ["nutrition", "profile"], CLIENT_DAYS],
  photos: [["pending-photos"], ["body"], ["clients", "progress"]],
  sessions: [["sessions"], CLIENT_DAYS],
  notifications: [["platform", "notifications"]],
  // An owner who coaches has the same clients among those of the company.
  roster: [
    ["coach", "clients-overview"],
    ["coach", "dashboard", "stats"],
    ["company", "clients"],
    ["company", "stats"],
    ["company", "billing"],
  ],
  everything: [[]],
} as const satisfies Record<string, readonly KeyPattern[]>;

/** Invalidates queries and refetches the visible ones. A first fetch in flight isn't cancelled. */
export async function refresh(client: QueryClient, patterns: readonly KeyPattern[]): Promise<void> {
  const changes = changesOn(client);
  const invalidate = (areUnread: boolean) =>
    client.invalidateQueries(
      {
        predicate: (query) =>
          patterns.some((pattern) => keyMatches(query.queryKey, pattern)) &&
          changes.isUnread(query) === areUnread,
      },
      { cancelRefetch: !areUnread },
    );
  await Promise.all([invalidate(false), invalidate(true)]);
}

/** Resolves when all visible ones have been refetched. Retries after a failure aren't awaited. */
export function untilRefetched(client: QueryClient, patterns: readonly KeyPattern[]): Promise<void> {
  const cache = client.getQueryCache();
  const isAwaited = ({ queryKey, state }: Query) =>
    state.fetchStatus === "fetching" &&
    state.fetchFailureCount === 0 &&
    patterns.some((pattern) => keyMatches(queryKey, pattern));
  const isRead = () => !cache.findAll({ type: "active", predicate: isAwaited }).length;
  return new Promise((resolve) => {
    if (isRead()) return resolve();
    const stop = cache.subscribe(() => {
      if (!isRead()) return;
      stop();
      resolve();
    });
  });
}
