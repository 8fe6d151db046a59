import type { QueryClient } from "@tanstack/react-query";
import { ANY, type KeyPattern, keyMatches } from "./key-match";

/** The coach's view of every client's day. */
export const CLIENT_DAYS = ["coach", "clients", ANY, "today"] as const;

/** What belongs together when something of it has changed, as beginnings of cache keys. */
export const REFRESH = {
  me: [["users", "me"]],
  meals: [["daily-logs"], ["dashboard"], ["nutrition"], ["meals"]],
  days: [["daily-logs"], ["dashboard"]],
  workouts: [["workout-logs"], ["dashboard"], ["platform", "musculature"], ["clients", "progress"]],
  training: [["routines"], ["programs"]],
  plans: [["plans"]],
  // A new weight changes the profile too.
  body: [["body"], ["clients", "progress"], ["nutrition", "profile"]],
  sessions: [["sessions"], CLIENT_DAYS],
  notifications: [["platform", "notifications"]],
  roster: [
    ["coach", "clients-overview"],
    ["coach", "dashboard", "stats"],
  ],
  everything: [[]],
} as const satisfies Record<string, readonly KeyPattern[]>;

/** Reads again what is on screen and marks the rest as stale. */
export const refresh = (client: QueryClient, patterns: readonly KeyPattern[]): Promise<void> =>
  client.invalidateQueries({
    predicate: ({ queryKey }) => patterns.some((pattern) => keyMatches(queryKey, pattern)),
  });
