import type { Query, QueryClient, QueryObserverOptions } from "@tanstack/react-query";
import { now } from "@/platform/clock";

/** What never goes stale, such as a coach's invitation, is read once, whatever the clock says. */
const goesStale = ({ options }: Query): boolean =>
  (options as QueryObserverOptions).staleTime !== Number.POSITIVE_INFINITY;

/** After a fast clock was put right: what was read "in the future" would pass for fresh until then. */
export const readFutureAgain = (client: QueryClient): Promise<void> =>
  client.invalidateQueries(
    { predicate: (query) => query.state.dataUpdatedAt > now() && goesStale(query) },
    { cancelRefetch: false },
  );
