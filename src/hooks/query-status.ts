import { type UseQueryResult, useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import { isGenuineNetworkError } from "@/data/device/failure-kinds";
import { refetchFailed } from "./core/failed-queries";

/** The server has answered with an error. Without any response a day can still go on, and starts empty. */
export const isNonNetworkError = (failure: Error | undefined): boolean =>
  failure !== undefined && !isGenuineNetworkError(failure);

type Query = Pick<UseQueryResult, "data" | "dataUpdatedAt" | "isError" | "error" | "refetch">;

/** Has been fetched at some time. Optimistic data alone don't count, since they are only a part. */
export const hasBeenFetched = ({ data, dataUpdatedAt }: Pick<Query, "data" | "dataUpdatedAt">): boolean =>
  data !== undefined && dataUpdatedAt > 0;

/**
 * Whether a form has to wait for its data: when it opens, until a stale copy has been refetched. Later refetches don't
 * count: a button disabled by each of them would lose taps.
 */
export function useIsAwaitingFreshData(
  query: Pick<UseQueryResult, "data" | "dataUpdatedAt" | "isFetching" | "isError">,
): boolean {
  const [wasCurrent, setWasCurrent] = useState(false);
  if (!wasCurrent && hasBeenFetched(query) && !query.isFetching) setWasCurrent(true);
  return query.isFetching && !query.isError && !wasCurrent;
}

/**
 * The state of the queries that a screen depends on: whether one is missing, which have failed, and a retry, which also
 * refetches whatever else has failed in view.
 *
 *     const { isFailed, isRetrying, retry } = useQueryStatus({ log, plans });
 */
export function useQueryStatus<Name extends string>(queries: Readonly<Record<Name, Query>>) {
  const client = useQueryClient();
  // Only after "Try again" was pressed: the button mustn't flicker with automatic retries.
  const [isRetrying, setIsRetrying] = useState(false);
  const names = Object.keys(queries) as Name[];
  const unread = names.filter((name) => !hasBeenFetched(queries[name]));
  const failing = unread.filter((name) => queries[name].isError);
  const failures = Object.fromEntries(failing.map((name) => [name, queries[name].error]));
  const retry = async () => {
    setIsRetrying(true);
    await Promise.all([
      refetchFailed(client),
      // Refused queries aren't retried automatically. Those with stale data are included, too.
      ...names
        .filter((name) => queries[name].isError)
        .map((name) => queries[name].refetch({ cancelRefetch: false })),
    ]);
    setIsRetrying(false);
  };
  return {
    /** By the names of the queries. */
    failures: failures as Partial<Record<Name, Error>>,
    isFailed: failing.length > 0,
    unread,
    /** Something is missing, so figures would be made up. */
    isUnknown: unread.length > 0,
    isRetrying,
    retry,
  };
}

interface QueryState {
  isPending?: boolean;
  data?: unknown;
}

const hasData = (query: QueryState) => query.data !== undefined && query.data !== null;

/** Whether a skeleton belongs here: the first load, never a refresh of what is shown already. */
export const isColdPending = (query: QueryState | null | undefined): boolean =>
  !query || (Boolean(query.isPending) && !hasData(query));

/** The same for a list, some of whose items may be known from elsewhere. */
export const isColdListPending = (
  query: QueryState | null | undefined,
  shown: readonly unknown[] | null = [],
): boolean =>
  Boolean(query?.isPending) && !(Array.isArray(shown) && shown.length > 0) && !hasData(query ?? {});
