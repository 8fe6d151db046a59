import { type UseQueryResult, useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import { isGenuineNetworkError } from "@/data/device/failure-kinds";
import { readAnew } from "./core/read-anew";

/** The server has answered, but not with the record. When nobody answers, a day may go on: it starts empty. */
export const isRefused = (failure: Error | undefined): boolean =>
  failure !== undefined && !isGenuineNetworkError(failure);

type Reading = Pick<UseQueryResult, "data" | "dataUpdatedAt" | "isError" | "error" | "refetch">;

/** It has been read at some time. What was logged here meanwhile shows, but doesn't make it known as a whole. */
export const isRead = ({ data, dataUpdatedAt }: Pick<Reading, "data" | "dataUpdatedAt">): boolean =>
  data !== undefined && dataUpdatedAt > 0;

/**
 * What a screen says about the readings that it stands on: whether one is missing, which have failed, and another try,
 * which also reads whatever else has failed in view.
 *
 *     const { isFailed, isRetrying, retry } = useReadings({ log, plans });
 */
export function useReadings<Name extends string>(readings: Readonly<Record<Name, Reading>>) {
  const client = useQueryClient();
  const names = Object.keys(readings) as Name[];
  const unread = names.filter((name) => !isRead(readings[name]));
  const failing = unread.filter((name) => readings[name].isError);
  const now = Object.fromEntries(failing.map((name) => [name, readings[name].error]));
  // A new try forgets the failure at once; what it left on screen stays until the answer is there.
  const [retried, setRetried] = useState<typeof now | null>(null);
  const retry = async () => {
    setRetried(now);
    await Promise.all([
      readAnew(client, { atOnce: true }),
      ...failing.map((name) => readings[name].refetch()),
    ]);
    setRetried(null);
  };
  const failures = (retried ?? now) as Partial<Record<Name, Error>>;
  return {
    /** By the names of the readings. */
    failures,
    isFailed: Object.keys(failures).length > 0,
    unread,
    /** Figures would be invented. */
    isUnknown: unread.length > 0,
    isRetrying: retried !== null,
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
