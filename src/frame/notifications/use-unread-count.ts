import type { ReadOptions } from "@/hooks/core/read-options";
import { useNotifications } from "@/hooks/notifications";
import { unreadIn } from "./unread";

/** How many notifications of the inbox nobody has read yet. */
export const useUnreadNotificationCount = (options?: ReadOptions): number =>
  unreadIn(useNotifications(options).data);
