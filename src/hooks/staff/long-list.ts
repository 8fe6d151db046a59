import { useState } from "react";
import { asArray } from "@/domain/replies";
import { useRead } from "../core/read";
import type { ReadOptions } from "../core/read-options";
import { useReadings } from "../readings";
import { FIRST_PAGE, type LongList, wholeList } from "./listed";

export interface LongListOptions extends ReadOptions {
  /** The reading waits until all of these are given. */
  needs?: readonly unknown[];
  /** Whoever is sought by this id may stand anywhere in the list. */
  soughtId?: string | null;
  /** All of it is needed from the start, as where one is to be chosen. */
  isWhole?: boolean;
}

/** Whoever joins a list shows on its first page before the others have been read again. */
function joined<Row extends { id?: string }>(first: Row[], whole: Row[]): Row[] {
  const ids = new Set(first.map(({ id }) => id));
  return [...first, ...whole.filter(({ id }) => !ids.has(id))];
}

/**
 * A list that may be long: its first page is there at once, and all of it is read as soon as somebody searches it, comes
 * to its end or seeks a record that isn't on that page. `rest` tells the table how that stands.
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
  const { queryKey, read } = wholeList(source, total);
  const whole = useRead(queryKey, read, { ...options, enabled: isRead });
  const { isUnknown, isRetrying, retry } = useReadings({ whole });
  const rows = isRead ? joined(page, asArray(whole.data)) : page;
  return {
    /** The reading that tells whether the one who is sought is there. */
    list: isBeyond ? whole : first,
    rows,
    total,
    rest: {
      loaded: rows.length,
      total,
      read: hasMore && !isRead ? () => setIsAsked(true) : undefined,
      isMissing: isRead && isUnknown,
      isComing: isRead && whole.isFetching,
      isFailed: isRead && whole.isError,
      isRetrying,
      retry: () => void retry(),
    },
    refresh: () => Promise.all([first.refetch(), isRead && whole.refetch()]),
  };
}
