import { useFocusEffect } from "expo-router";
import { useCallback, useEffect, useState } from "react";
import { subscribeToVisibility } from "@/platform/visibility";

/** After that somebody is reading. */
const BEGINNING_MS = 1000;

/** One look at a page, from its coming into view on. */
export interface PageLook {
  /** What is still coming may take its place: the page itself isn't there yet, or has only just come. */
  isBeginning: boolean;
}

/**
 * Tells when a page is looked at anew, and when it is being read. `isThere` says that what it is about is shown. Whoever
 * pulls it down looks anew too, until the answers are there.
 */
export function useLook(isThere: boolean, isRefreshing = false): PageLook {
  const [look, setLook] = useState(0);
  const [lookRead, setLookRead] = useState(-1);
  const begin = useCallback(() => setLook((number) => number + 1), []);
  useFocusEffect(begin);
  useEffect(() => subscribeToVisibility((visibility) => visibility === "visible" && begin()), [begin]);
  useEffect(() => {
    if (isRefreshing) begin();
  }, [isRefreshing, begin]);
  useEffect(() => {
    if (!isThere || isRefreshing) return;
    const timer = setTimeout(() => setLookRead(look), BEGINNING_MS);
    return () => clearTimeout(timer);
  }, [look, isThere, isRefreshing]);
  return { isBeginning: look !== lookRead };
}

/**
 * Of what could be shown, by its keys, all that may be: what has come while the page is being read waits until the next
 * look, so that nothing moves under a finger. Something that was just `chosen` shows at once.
 */
export function useArrived<Key extends string>(
  keys: readonly Key[],
  { isBeginning }: PageLook,
  chosen = "",
): readonly Key[] {
  const [last, setLast] = useState({ keys: isBeginning ? keys : [], chosen });
  const isOpen = isBeginning || chosen !== last.chosen;
  if (!isOpen) return keys.filter((key) => last.keys.includes(key));
  if (chosen !== last.chosen || String(keys) !== String(last.keys)) setLast({ keys, chosen });
  return keys;
}
