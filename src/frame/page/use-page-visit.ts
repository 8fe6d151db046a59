import { useFocusEffect } from "expo-router";
import { useCallback, useEffect, useState } from "react";
import { subscribeToVisibility } from "@/platform/lifecycle/visibility";

/** After this time the user is assumed to be reading. */
const BEGINNING_MS = 1000;

/** One visit to a page, which begins when the page comes into view. */
export interface PageVisit {
  /** Content that arrives now may still be inserted: the page isn't there yet, or has only just appeared. */
  isBeginning: boolean;
}

/**
 * Tells when a visit begins, and when the user is reading. `isThere` means that the page's main content is shown.
 * Pulling the page down begins a new visit, whose beginning lasts until the responses have arrived.
 */
export function usePageVisit(isThere: boolean, isRefreshing = false): PageVisit {
  const [visit, setVisit] = useState(0);
  const [visitRead, setVisitRead] = useState(-1);
  const begin = useCallback(() => setVisit((number) => number + 1), []);
  useFocusEffect(begin);
  useEffect(() => subscribeToVisibility((visibility) => visibility === "visible" && begin()), [begin]);
  useEffect(() => {
    if (isRefreshing) begin();
  }, [isRefreshing, begin]);
  useEffect(() => {
    if (!isThere || isRefreshing) return;
    const timer = setTimeout(() => setVisitRead(visit), BEGINNING_MS);
    return () => clearTimeout(timer);
  }, [visit, isThere, isRefreshing]);
  return { isBeginning: visit !== visitRead };
}

/**
 * Returns those of the `keys` that may be shown. What arrives while the page is being read waits for the next visit, so
 * that nothing moves under a finger. A `chosen` item shows at once.
 */
export function useSettledItems<Key extends string>(
  keys: readonly Key[],
  { isBeginning }: PageVisit,
  chosen = "",
): readonly Key[] {
  const [last, setLast] = useState({ keys: isBeginning ? keys : [], chosen });
  const isOpen = isBeginning || chosen !== last.chosen;
  if (!isOpen) return keys.filter((key) => last.keys.includes(key));
  if (chosen !== last.chosen || String(keys) !== String(last.keys)) setLast({ keys, chosen });
  return keys;
}
