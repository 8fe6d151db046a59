import { type UseQueryResult, useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import { isGenuineNetworkError } from "@/data/device/failure-kinds";
import { readFailedAgain } from "./core/failed-readings";

/** The server has answered, but not with the record. When nobody answers, a day may go on: it starts empty. */
export const isRefused = (failure: Error | undefined): boolean =>
  failure !== undefined && !isGenuineNetworkError(failure);

type Reading = Pick<UseQueryResult, "data" | "dataUpdatedAt" | "isError" | "error" | "refetch">;

/** It has been read at some time. What was logged here meanwhile shows, but doesn't make it known as a whole. */
export const isRead = ({ data, dataUpdatedAt }: Pick<Reading, "data" | "dataUpdatedAt">): boolean =>
  data !== undefined && dataUpdatedAt > 0;

/**
 * Whether a form still waits for what it stands on: an older copy is read anew when it opens. Later readings hold up
 * nothing. A button that went off for each of them would lose the tap that it is just getting.
 */
export function useIsAwaited(
  reading: Pick<UseQueryResult, "data" | "dataUpdatedAt" | "isFetching" | "isError">,
): boolean {
  const [wasCurrent, setWasCurrent] = useState(false);
  if (!wasCurrent && isRead(reading) && !reading.isFetching) setWasCurrent(true);
  return reading.isFetching && !reading.isError && !wasCurrent;
}

/**
 * What a screen says about the readings that it stands on: whether one is missing, which have failed, and another try,
 * which also reads whatever else has failed in view.
 *
 *     const { isFailed, isRetrying, retry } = useReadings({ log, plans });
 */
export function useReadings<Name extends string>(readings: Readonly<Record<Name, Reading>>) {
  const client = useQueryClient();
  // Only for whoever has pressed "Try again": it blinks for no try that goes out by itself.
  const [isRetrying, setIsRetrying] = useState(false);
  const names = Object.keys(readings) as Name[];
  const unread = names.filter((name) => !isRead(readings[name]));
  const failing = unread.filter((name) => readings[name].isError);
  const failures = Object.fromEntries(failing.map((name) => [name, readings[name].error]));
  const retry = async () => {
    setIsRetrying(true);
    await Promise.all([
      readFailedAgain(client),
      // By itself nothing asks again after a refusal. That of an older copy counts too.
      ...names
        .filter((name) => readings[name].isError)
        .map((name) => readings[name].refetch({ cancelRefetch: false })),
    ]);
    setIsRetrying(false);
  };
  return {
    /** By the names of the readings. */
    failures: failures as Partial<Record<Name, Error>>,
    isFailed: failing.length > 0,
    unread,
    /** Figures would be invented. */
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
