import { platform } from "@/data/server/endpoints/platform";
import { queryKeys } from "@/data/server/query-keys";
import { useRead } from "./core/read";
import type { ReadOptions } from "./core/read-options";
import { REFRESH } from "./core/refresh";
import { useWrite, type WriteOptions } from "./core/write";

/** These notifications, or "all" of them. */
export type WhichNotifications = readonly string[] | "all";

export const useNotifications = <Answer = unknown>(options?: ReadOptions<Answer>) =>
  useRead<Answer>(queryKeys.notifications, () => platform.notifications(), options);

/** An empty object would mean all of them, so an empty list sends nothing. */
const sendFor =
  (send: (which: { ids: string[] } | Record<string, never>) => Promise<unknown>) =>
  async (which: WhichNotifications): Promise<unknown> => {
    if (which === "all") return send({});
    return which.length > 0 ? send({ ids: [...which] }) : null;
  };

export const useMarkNotifications = (options?: WriteOptions<WhichNotifications>) =>
  useWrite({ write: sendFor(platform.markNotifications), refresh: REFRESH.notifications }, options);

export const useDeleteNotifications = (options?: WriteOptions<WhichNotifications>) =>
  useWrite({ write: sendFor(platform.deleteNotifications), refresh: REFRESH.notifications }, options);
