import type { UseQueryResult } from "@tanstack/react-query";
import { useState } from "react";
import { isGenuineNetworkError } from "@/data/device/failure-kinds";

/** The server has answered, but not with the record. When nobody answers, a day may go on: it starts empty. */
export const isRefused = (failure: Error | undefined): boolean =>
  failure !== undefined && !isGenuineNetworkError(failure);

type Reading = Pick<UseQueryResult, "data" | "isError" | "error" | "refetch">;

/**
 * What a screen says about the readings that it stands on: whether one is missing, which have failed, and another try.
 *
 *     const { isFailed, isRetrying, retry } = useReadings({ log, plans });
 */
export function useReadings<Name extends string>(readings: Readonly<Record<Name, Reading>>) {
  const names = Object.keys(readings) as Name[];
  const failing = names.filter((name) => readings[name].isError && readings[name].data === undefined);
  const now = Object.fromEntries(failing.map((name) => [name, readings[name].error]));
  // A new try forgets the failure at once; what it left on screen stays until the answer is there.
  const [retried, setRetried] = useState<typeof now | null>(null);
  const retry = async () => {
    setRetried(now);
    await Promise.all(failing.map((name) => readings[name].refetch()));
    setRetried(null);
  };
  const failures = (retried ?? now) as Partial<Record<Name, Error>>;
  return {
    /** By the names of the readings. */
    failures,
    isFailed: Object.keys(failures).length > 0,
    /** Figures would be invented. */
    isUnknown: names.some((name) => readings[name].data === undefined),
    isRetrying: retried !== null,
    retry,
  };
}
