import type { QueryKey } from "@tanstack/react-query";
import { useState } from "react";
import type { Listed } from "@/domain/records";
import { asArray } from "@/domain/replies";
import { useRead } from "../core/read";
import type { ReadOptions } from "../core/read-options";
import { useQueryStatus } from "../query-status";

interface ListParams {
  limit: number;
}

/** A list on the server that may be long. The keys of all its queries begin with `queryKey`. */
export interface LongList<Row> {
  queryKey: QueryKey;
  read: (params: ListParams) => Promise<Listed<Row>>;
}

export const FIRST_PAGE: ListParams = { limit: 200 };

/** The whole list. `known` is its last known length. */
export const wholeListQuery = <Row>({ queryKey, read }: LongList<Row>, known = FIRST_PAGE.limit) => ({
  queryKey: [...queryKey, "whole"],
  read: async () => {
    const list = await read({ limit: known });
    const { total } = list;
    return total && total > known ? read({ limit: total }) : list;
  },
});

export interface LongListOptions extends ReadOptions {
  /** The query is disabled until all of these are given. */
  needs?: readonly unknown[];
  /** The id of a record that may be anywhere in the list. */
  soughtId?: string | null;
  /** Fetches the whole list from the start, for example to choose from it. */
  isWhole?: boolean;
}

/** The first page comes first, since new records show there before the whole list has been refetched. */
function joined<Row extends { id?: string }>(first: Row[], whole: Row[]): Row[] {
  const ids = new Set(first.map(({ id }) => id));
  return [...first, ...whole.filter(({ id }) => !ids.has(id))];
}

/**
 * A list that may be long. At first only the first page is fetched. The whole list follows once the user searches it or
 * reaches its end, or if the sought record isn't on that page. `rest` is the state of this for the table.
 */
export function useLongList<Row extends { id?: string }>(
  source: LongList<Row>,
  { soughtId, isWhole = false, ...options }: LongListOptions = {},
) {
  const [isAsked, setIsAsked] = useState(isWhole);
  const first = useRead([...source.queryKey, FIRST_PAGE], () => source.read(FIRST_PAGE), options);
  const page = asArray(first.data);
  const total = first.data?.total ?? page.length;
  const hasMore = total > page.length;
  const isBeyond = hasMore && Boolean(soughtId) && !page.some(({ id }) => id === soughtId);
  const isRead = hasMore && (isAsked || isBeyond);
  const { queryKey, read } = wholeListQuery(source, total);
  const whole = useRead(queryKey, read, { ...options, enabled: isRead });
  const { isUnknown, isFailed, isRetrying, retry } = useQueryStatus({ whole });
  const rows = isRead ? joined(page, asArray(whole.data)) : page;
  return {
    /** The query that tells whether the sought record exists. */
    list: isBeyond ? whole : first,
    rows,
    total,
    rest: {
      loaded: rows.length,
      total,
      read: hasMore && !isRead ? () => setIsAsked(true) : undefined,
      isMissing: isRead && isUnknown,
      isComing: isRead && whole.isFetching,
      isFailed: isRead && isFailed,
      isRetrying,
      retry: () => void retry(),
    },
    refresh: () => Promise.all([first.refetch(), isRead && whole.refetch()]),
  };
}
