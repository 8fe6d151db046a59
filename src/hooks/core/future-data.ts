import type { Query, QueryClient, QueryObserverOptions } from "@tanstack/react-query";
import { now } from "@/platform/clock";

/** What never goes stale, such as a coach's invitation, is read once, whatever the clock says. */
const goesStale = ({ options }: Query): boolean =>
  (options as QueryObserverOptions).staleTime !== Number.POSITIVE_INFINITY;

/** After a fast clock was corrected: data fetched "in the future" would count as fresh until then. */
export const invalidateFutureData = (client: QueryClient): Promise<void> =>
  client.invalidateQueries(
    { predicate: (query) => query.state.dataUpdatedAt > now() && goesStale(query) },
    { cancelRefetch: false },
  );
