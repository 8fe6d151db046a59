import { type Query, type QueryClient, useQueryClient } from "@tanstack/react-query";
import { createContext, type RefObject, useEffect, useRef } from "react";
import {
  isBrowserOffline,
  isLostConnection,
  isRefusal,
  isUnauthorizedError,
} from "@/data/device/failure-kinds";

// Retries of failed queries. A fetch in flight is never cancelled: it ends by its own timeout.

const PAUSE_MS = 10_000;
/** Offline, a retry only costs power. Back online, everything is refetched at once. */
const PAUSE_OFFLINE_MS = 60_000;

/** A refusal isn't retried: it would only be repeated. */
export const isPermanentError = (error: unknown): boolean => isRefusal(error) || isUnauthorizedError(error);

/** The retry interval of a visible query after a failure. */
export function retryInterval({ state, queryType }: Query): number | false {
  // A retry would refetch all pages of a long list. Its end requests the missing one.
  const hasPages = queryType === "infinite" && state.data !== undefined;
  if (state.status !== "error" || isPermanentError(state.error) || hasPages) return false;
  return isBrowserOffline() && isLostConnection(state.error) ? PAUSE_OFFLINE_MS : PAUSE_MS;
}

/** The same for a polled query. `false` means that it isn't visible. */
export const pollInterval =
  (everyMs: number | false) =>
  (query: Query): number | false =>
    everyMs && Math.min(everyMs, retryInterval(query) || everyMs);

/** Whether the surrounding page is in front. A ref, so that a change doesn't re-render its queries. */
export const PageInFront = createContext<RefObject<boolean> | null>(null);

/** For a page that stays mounted behind others: its queries aren't retried until it is in front again. */
export function usePageInFront(isInFront: boolean): RefObject<boolean> {
  const client = useQueryClient();
  const inFront = useRef(isInFront);
  useEffect(() => {
    inFront.current = isInFront;
    if (isInFront) void refetchFailed(client);
  }, [client, isInFront]);
  return inFront;
}

/** Whether any observer of a query would retry it. */
const isInView = (query: Query): boolean =>
  query.observers.some(({ options: { refetchInterval: pause } }) =>
    typeof pause === "function" ? pause(query) !== false : pause !== false,
  );

/**
 * Keeps an error on screen until a retry succeeds: the query would reset it when the retry starts. A 401 isn't kept,
 * since it doesn't apply after a new sign-in.
 */
export function keepErrorsDuringRetry(client: QueryClient): void {
  const failures = new WeakMap<Query, Error>();
  client.getQueryCache().subscribe((event) => {
    if (event.type !== "updated") return;
    const { query, action } = event;
    const { status, error } = query.state;
    const failure = failures.get(query);
    if (status === "error" && error && !isUnauthorizedError(error)) failures.set(query, error);
    else if (action.type === "fetch" && failure) query.setState({ status: "error", error: failure });
    else failures.delete(query);
  });
}

/** Refetches all visible queries that have failed: on "Try again", on reconnect, and on return to a page. */
export const refetchFailed = (client: QueryClient): Promise<void> =>
  client.refetchQueries(
    { type: "active", predicate: (query) => retryInterval(query) !== false && isInView(query) },
    { cancelRefetch: false },
  );
