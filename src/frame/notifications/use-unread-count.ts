import type { ReadOptions } from "@/hooks/core/read-options";
import { useNotifications } from "@/hooks/notifications";
import { unreadIn } from "./unread";

/** The number of unread notifications in the inbox. */
export const useUnreadNotificationCount = (options?: ReadOptions): number =>
  unreadIn(useNotifications(options).data);
