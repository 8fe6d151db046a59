import { platform } from "@/data/server/endpoints/platform";
import { queryKeys } from "@/data/server/query-keys";
import { inList } from "@/sync/cache/in-reply";
import { REFRESH } from "@/sync/cache/refresh";
import { useRead } from "./core/read";
import type { ReadOptions } from "./core/read-options";
import { useOptimisticWrite, type WriteOptions } from "./core/write";

/** These notifications, or "all" of them. */
type WhichNotifications = readonly string[] | "all";

export const useNotifications = (options?: ReadOptions) =>
  useRead(queryKeys.notifications, () => platform.notifications(), options);

/** An empty object would mean all of them, so an empty list sends nothing. */
const sendFor =
  (send: (which: { ids: string[] } | Record<string, never>) => Promise<unknown>) =>
  async (which: WhichNotifications): Promise<unknown> => {
    if (which === "all") return send({});
    return which.length > 0 ? send({ ids: [...which] }) : null;
  };

interface InboxRow {
  id?: string;
  isRead?: boolean;
}

const isAmong = (which: WhichNotifications, { id }: InboxRow): boolean =>
  which === "all" || (id !== undefined && which.includes(id));

export const useMarkNotifications = (options?: WriteOptions<WhichNotifications>) =>
  useOptimisticWrite(
    {
      patch: (cache, which: WhichNotifications) =>
        cache.update(
          queryKeys.notifications,
          inList((rows: InboxRow[]) =>
            rows.map((row) => (isAmong(which, row) ? { ...row, isRead: true } : row)),
          ),
        ),
      write: sendFor(platform.markNotifications),
      refresh: REFRESH.notifications,
    },
    options,
  );

const without = (which: WhichNotifications) =>
  inList((rows: InboxRow[]) => rows.filter((row) => !isAmong(which, row)));

export const useDeleteNotifications = (options?: WriteOptions<WhichNotifications>) =>
  useOptimisticWrite(
    {
      patch: (cache, which: WhichNotifications) => {
        // Not optimistic for "all": its confirmation dialog stays open until it is done.
        if (which !== "all") cache.update(queryKeys.notifications, without(which));
      },
      write: sendFor(platform.deleteNotifications),
      saved: (cache, _answer, which) => cache.update(queryKeys.notifications, without(which)),
      refresh: REFRESH.notifications,
    },
    options,
  );
