import { onlineManager, type QueryClient, useQueryClient } from "@tanstack/react-query";
import { usePathname } from "expo-router";
import { useEffect, useRef } from "react";
import { announceProgramMirrorStale } from "@/data/device/programs/mirror";
import { queryKeys } from "@/data/server/query-keys";
import { asArray } from "@/domain/replies";
import { kindOf } from "@/frame/notifications/notification-kinds";
import { useCurrentUser } from "@/hooks/me";
import { useNotifications } from "@/hooks/notifications";
import { currentVisibilityState } from "@/platform/lifecycle/visibility";
import { type KeyPattern, keyMatches } from "@/sync/cache/key-match";
import { REFRESH, refresh } from "@/sync/cache/refresh";

/** Queries of a client's tabs whose data others may change. */
const SHARED: readonly KeyPattern[] = [
  ["users"],
  queryKeys.notifications,
  ["messages"],
  ...REFRESH.plans,
  ...REFRESH.training,
  ...REFRESH.body,
  ["sessions"],
  ["billing"],
];

const MINUTE_MS = 60_000;
/** Delays the refetch after a change of pages, so that the new page is drawn first. */
const AFTER_CHANGE_MS = 300;

/** Queries that are polled while their tab is in view. Chats poll for messages themselves. */
const IN_VIEW: Readonly<Record<string, readonly KeyPattern[]>> = {
  "/day": [["users"], ...REFRESH.plans, ...REFRESH.training, ["sessions"]],
  "/train": REFRESH.training,
  "/nutrition": REFRESH.plans,
  "/more": REFRESH.body,
};

/**
 * Tabs stay mounted, so returning to one doesn't refetch its queries. This does, and polls while a tab stays in view.
 */
function useFreshPages(client: QueryClient, enabled: boolean): void {
  const path = usePathname();
  useEffect(() => {
    if (!path || !enabled) return;
    const refetchStale = (patterns: readonly KeyPattern[]) => {
      if (onlineManager.isOnline())
        void client.refetchQueries(
          {
            type: "active",
            stale: true,
            predicate: ({ queryKey }) => patterns.some((pattern) => keyMatches(queryKey, pattern)),
          },
          { cancelRefetch: false },
        );
    };
    const soon = setTimeout(() => refetchStale(SHARED), AFTER_CHANGE_MS);
    const eachMinute = setInterval(() => {
      if (currentVisibilityState() === "visible") refetchStale(IN_VIEW[path] ?? []);
    }, MINUTE_MS);
    return () => {
      clearTimeout(soon);
      clearInterval(eachMinute);
    };
  }, [client, path, enabled]);
}

/** Polls the notifications: a new one tells what somebody else has changed. */
function useInboxNews(client: QueryClient, enabled: boolean): void {
  // Polled here for all pages, since not every one has the menu that counts them.
  const { data } = useNotifications({ enabled, refetchInterval: MINUTE_MS });
  const known = useRef<ReadonlySet<string | undefined>>(undefined);

  useEffect(() => {
    if (!data) return;
    const inbox = asArray(data);
    const before = known.current;
    known.current = new Set(inbox.map(({ id }) => id));
    // What follows the last known one is old: it is listed again since another was deleted.
    const lastKnown = inbox.findLastIndex(({ id }) => before?.has(id));
    const patterns = inbox
      .filter(({ id }, at) => before && !before.has(id) && (lastKnown < 0 || at < lastKnown))
      .flatMap((notification) => kindOf(notification).changed);
    if (patterns.length === 0) return;
    void refresh(client, patterns);
    // The mirror of the programs is outdated, too.
    if (patterns.some((pattern) => REFRESH.training.some((training) => training === pattern)))
      announceProgramMirrorStale();
  }, [client, data]);
}

/**
 * Programs change hands with the coach: they are removed, or become the client's own. The mirror has to be refreshed,
 * since a later move to the phone takes it over as it is.
 */
function useCoachChange(): void {
  const me = useCurrentUser();
  const coach = me && (me.coach?.id ?? "nobody");
  const known = useRef(coach);

  useEffect(() => {
    if (!coach) return;
    if (known.current && known.current !== coach) announceProgramMirrorStale();
    known.current = coach;
  }, [coach]);
}

/** Refetches what others may have changed. */
export function useNewsRefresh(enabled: boolean): void {
  const client = useQueryClient();
  useFreshPages(client, enabled);
  useInboxNews(client, enabled);
  useCoachChange();
}
