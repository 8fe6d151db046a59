import type { Query, QueryClient } from "@tanstack/react-query";
import { isRefusal, isUnauthorizedError } from "@/data/device/failure-kinds";
import { now } from "@/platform/clock";

/** So long a reading may hang, and so long one that was tried in vain is left in peace. */
const PATIENCE_MS = 10_000;

const begun = new WeakMap<Query, number>();
const isRested = (query: Query) => now() - (begun.get(query) ?? 0) >= PATIENCE_MS;

/** Those under way that were begun anew because they hung. On a slow line they only need their time. */
const begunAnew = new WeakSet<Query>();

const isReading = ({ state }: Query) => state.fetchStatus !== "idle";
/** A refusal would only be repeated. */
const hasFailed = ({ state: { status, error } }: Query) =>
  status === "error" && !isRefusal(error) && !isUnauthorizedError(error);

/**
 * Reads anew what has failed in view, or has hung for too long. `atOnce` is for somebody who has pressed "Try again":
 * then what has just been tried goes out again too.
 */
export async function readAnew(client: QueryClient, { atOnce = false } = {}): Promise<void> {
  const lost = new Set(
    client
      .getQueryCache()
      .findAll({ type: "active" })
      .filter((query) =>
        isReading(query)
          ? isRested(query) && (atOnce || !begunAnew.has(query))
          : hasFailed(query) && (atOnce || isRested(query)),
      ),
  );
  for (const query of lost) {
    if (isReading(query)) {
      // Whoever waits for the old reading gets the new one's answer.
      query.cancel({ silent: true });
      begunAnew.add(query);
    }
    begun.set(query, now());
  }
  await client.refetchQueries({ type: "active", predicate: (query) => lost.has(query) });
}

/** As soon as the server answers to anything again, all pages fill by themselves. */
export function readAnewOnAnswers(client: QueryClient): () => void {
  return client.getQueryCache().subscribe((event) => {
    if (event.type !== "updated") return;
    const { action, query } = event;
    if (action.type === "fetch") begun.set(query, now());
    // What the app writes into the cache by itself is no answer.
    const isAnswer = action.type === "success" && !action.manual;
    if (isAnswer || action.type === "error") begunAnew.delete(query);
    if (isAnswer) void readAnew(client);
  });
}
