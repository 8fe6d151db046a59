import { type Query, type QueryClient, useQueryClient } from "@tanstack/react-query";
import { createContext, type RefObject, useEffect, useRef } from "react";
import {
  isBrowserOffline,
  isLostConnection,
  isRefusal,
  isUnauthorizedError,
} from "@/data/device/failure-kinds";

// What becomes of a reading that has failed. One that is under way is never broken off: it ends by its own deadline.

const PAUSE_MS = 10_000;
/** On a phone without any connection a try only costs power. Once there is one, all of it is read at once. */
const PAUSE_OFFLINE_MS = 60_000;

/** The server has said no, and would only say so again. */
export const isFinal = (error: unknown): boolean => isRefusal(error) || isUnauthorizedError(error);

/** When a reading in view is asked for again: after a failure soon, until it is there. */
export function pauseBeforeNextTry({ state, queryType }: Query): number | false {
  // All pages of a long list would begin anew. Its end asks for the one that is missing.
  const hasPages = queryType === "infinite" && state.data !== undefined;
  if (state.status !== "error" || isFinal(state.error) || hasPages) return false;
  return isBrowserOffline() && isLostConnection(state.error) ? PAUSE_OFFLINE_MS : PAUSE_MS;
}

/** The same for a reading that is repeated anyhow. `false` says that nobody looks at it now. */
export const pauseWithin =
  (everyMs: number | false) =>
  (query: Query): number | false =>
    everyMs && Math.min(everyMs, pauseBeforeNextTry(query) || everyMs);

/** Whether the page around a reading is in front. Readings aren't drawn anew when that changes. */
export const PageInFront = createContext<RefObject<boolean> | null>(null);

/** For a page that stays mounted behind others: there nothing is asked for again until somebody comes back to it. */
export function usePageInFront(isInFront: boolean): RefObject<boolean> {
  const client = useQueryClient();
  const inFront = useRef(isInFront);
  useEffect(() => {
    inFront.current = isInFront;
    if (isInFront) void readFailedAgain(client);
  }, [client, isInFront]);
  return inFront;
}

/** Whether one of those who show a reading would ask for it again. */
const isInView = (query: Query): boolean =>
  query.observers.some(({ options: { refetchInterval: pause } }) =>
    typeof pause === "function" ? pause(query) !== false : pause !== false,
  );

/**
 * Lets a failure stay on screen until the answer is there: a new try would forget it at once. Only whoever has signed in
 * anew begins without the refusal from before.
 */
export function keepFailures(client: QueryClient): void {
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

/** For somebody who has pressed "Try again", has a connection again or comes back: reads whatever has failed in view. */
export const readFailedAgain = (client: QueryClient): Promise<void> =>
  client.refetchQueries(
    { type: "active", predicate: (query) => pauseBeforeNextTry(query) !== false && isInView(query) },
    { cancelRefetch: false },
  );
