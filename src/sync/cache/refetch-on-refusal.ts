import type { QueryClient, QueryKey } from "@tanstack/react-query";
import { failureStatus } from "@/data/device/failure-kinds";
import { now } from "@/platform/clock";
import { keyMatches } from "./key-match";

// The pages about one person stay open when that person leaves. From then on the server refuses whatever is read or
// changed there, and only the list in which they stood says why.

/** The lists of the open pages. Two pages may have the same one. */
const openLists = new WeakMap<QueryClient, Set<{ key: QueryKey }>>();

/** For a page about a person from a list: each refusal refetches the list, until the returned function is called. */
export function refetchOnRefusal(client: QueryClient, list: QueryKey): () => void {
  const entry = { key: list };
  const lists = openLists.get(client) ?? new Set();
  openLists.set(client, lists.add(entry));
  return () => void lists.delete(entry);
}

/** Throttle: an open chat is polled every few seconds, and repeated refusals there don't refetch the list each time. */
const REPEATED_MS = 60_000;

function wasJustFetched(client: QueryClient, list: QueryKey): boolean {
  const readAt = client
    .getQueryCache()
    .findAll({ queryKey: list })
    .map(({ state }) => state.dataUpdatedAt);
  return now() - Math.max(0, ...readAt) < REPEATED_MS;
}

/**
 * After a refusal, refetches the lists of the open pages. A query awaits this before it reports its error, so that no
 * page offers "Try again" for a client who has left. A refusal of the list itself says nothing about anybody.
 */
export async function refetchAfterRefusal(
  client: QueryClient,
  error: unknown,
  failedKey: QueryKey = [],
): Promise<void> {
  const lists = [...(openLists.get(client) ?? [])].map(({ key }) => key);
  if (![403, 404].includes(failureStatus(error)) || lists.some((list) => keyMatches(failedKey, list))) return;
  const last = client.getQueryState(failedKey);
  const isRepeated = last !== undefined && last.errorUpdatedAt > last.dataUpdatedAt;
  const wanted = lists.filter((list) => !isRepeated || !wasJustFetched(client, list));
  await Promise.all(
    wanted.map((queryKey) => client.refetchQueries({ queryKey, type: "active" }, { cancelRefetch: false })),
  );
}
