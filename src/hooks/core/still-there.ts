import { type QueryClient, type QueryKey, useQueryClient } from "@tanstack/react-query";
import { useEffect } from "react";
import { failureStatus } from "@/data/device/failure-kinds";
import { now } from "@/platform/clock";
import { keyMatches } from "./key-match";

// The pages about one person stay open when that person leaves. From then on the server refuses whatever is read or
// changed there, and only the list in which they stood says why.

interface OpenPage {
  /** The key of the list that it goes by. */
  list: QueryKey;
}

const pagesOf = new WeakMap<QueryClient, Set<OpenPage>>();

/** For a page about somebody from a list: as long as it is open, each refusal reads the list anew. */
export function useListOfPage(list: QueryKey): void {
  const client = useQueryClient();
  useEffect(() => {
    const page = { list };
    const pages = pagesOf.get(client) ?? new Set();
    pagesOf.set(client, pages.add(page));
    return () => void pages.delete(page);
  }, [client, list]);
}

/** An open chat is read every few seconds. What is refused there again and again asks for no list each time. */
const REPEATED_MS = 60_000;

function isJustRead(client: QueryClient, list: QueryKey): boolean {
  const readAt = client
    .getQueryCache()
    .findAll({ queryKey: list })
    .map(({ state }) => state.dataUpdatedAt);
  return now() - Math.max(0, ...readAt) < REPEATED_MS;
}

/**
 * After a refusal: ends when the lists of the open pages have been read, or couldn't be. A reading that tells of its
 * failure only then tells nobody to try again whose client has left. A list's own refusal says nothing about anybody.
 */
export async function askWhoIsThere(
  client: QueryClient,
  error: unknown,
  asked: QueryKey = [],
): Promise<void> {
  const lists = [...(pagesOf.get(client) ?? [])].map(({ list }) => list);
  if (![403, 404].includes(failureStatus(error)) || lists.some((list) => keyMatches(asked, list))) return;
  const last = client.getQueryState(asked);
  const isRepeated = last !== undefined && last.errorUpdatedAt > last.dataUpdatedAt;
  const wanted = lists.filter((list) => !isRepeated || !isJustRead(client, list));
  await Promise.all(
    wanted.map((queryKey) => client.refetchQueries({ queryKey, type: "active" }, { cancelRefetch: false })),
  );
}
